/*
 * Supplies blank address forms and checks filled ones against a table of rules, where `broken`
 * returns true for a fault.
 */
import { ismobile } from '@/common/account/formats'
import type { AddressForm } from './api'

/**
 * Builds a new object per call, so edits to one form can't leak into the next.
 */
export const emptyForm = (): AddressForm => ({
  name: '',
  phone: '',
  province: '',
  city: '',
  district: '',
  address: '',
  address_name: '',
  is_default: '',
})

interface Rule {
  field: 'name' | 'phone' | 'province' | 'address'
  text: string
  broken: (form: AddressForm) => boolean
}
/**
 * Filtering keeps this order: if just `province` and `name` are empty, the name's text still comes
 * first.
 */
const rules: Rule[] = [
  { field: 'name', text: '请输入姓名', broken: ({ name }) => !name },
  { field: 'phone', text: '手机号码格式错误', broken: ({ phone }) => !ismobile(phone.trim()) },
  { field: 'province', text: '请先选择区域信息', broken: ({ province }) => !province },
  { field: 'address', text: '请输入详细地址', broken: ({ address }) => !address },
]
/** The form's validation errors, in the order in which they are reported. */
export const problemsIn = (form: AddressForm) => rules.filter(({ broken }) => broken(form))
