import { ismobile } from '@/common/account/formats'
import type { Id } from '@/config/request'
import type { ApplyField, ApplyType, CampChoice } from './api'

export interface Option {
  value: Id
  text: string
}

/** One row of a sign-up form. */
export interface FormField {
  /** Its name in requests and in earlier data. */
  key: string
  control: 'text' | 'phone' | 'idNumber' | 'textarea' | 'radio' | 'select' | 'region' | 'photo'
  label: string
  /** For a photo: the hint below it. */
  placeholder?: string
  maxlength?: number
  /** A getter, since the choices may arrive after the form. */
  options?: () => Option[]
  isHidden?: boolean
  isStarred?: boolean
  /** The toast for an empty field; left out: it may stay empty. */
  missing?: string
  /** The toast for a text of the wrong format. */
  checkFormat?: (text: string) => string | undefined
  /** Leaving it asks the host for the user's earlier data. */
  looksUp?: boolean
}

const nameFormat = { checkFormat: (text: string) => ([...text].length > 6 ? '名字最多6个字' : undefined) }
const mobileInput = {
  control: 'phone',
  checkFormat: (text: string) => (ismobile(text) ? undefined : '请输入正确的手机号'),
} as const
const idCardInput = {
  control: 'idNumber',
  maxlength: 18,
  checkFormat: (text: string) => (text.length === 18 ? undefined : '请输入18位身份证号码'),
} as const

export const noChoice: Option = { value: '', text: '请选择' }
const genders: Option[] = [
  { value: 1, text: '男' },
  { value: 2, text: '女' },
]

/** The form that an activity asks for. Fields of a type that the app doesn't know are sent empty. */
export function activityFields(applyDetail: ApplyField[], services: () => Option[]): FormField[] {
  const byType: Record<ApplyType, Omit<FormField, 'key' | 'label'> & { verb?: string }> = {
    name: { control: 'text', verb: '请输入', looksUp: true, ...nameFormat },
    docking_name: { control: 'text', verb: '请输入' },
    mobile: { verb: '请输入', looksUp: true, ...mobileInput },
    idcard: { verb: '请输入', ...idCardInput },
    gender: { control: 'radio', options: () => genders },
    area: { control: 'region', verb: '请选择' },
    service_id: { control: 'select', verb: '请选择', options: () => [noChoice, ...services()] },
    photo: { control: 'photo', verb: '请上传', placeholder: '*请上传证明照片，照片清晰' },
  }
  return applyDetail.map(({ type, name: label, placeholder, required, enable }) => {
    if (!Object.hasOwn(byType, type)) return { key: type, label, control: 'text', isHidden: true }
    const { verb, ...field } = byType[type]
    const [isStarred, isHidden] = [required === 1, enable !== 1]
    const missing = verb && isStarred && !isHidden ? verb + label : undefined
    return { key: type, label, placeholder, isStarred, isHidden, missing, ...field }
  })
}

type CampChoices = Record<'gender_list' | 'on_business_list', CampChoice[]>

export function campFields(choices: () => CampChoices | undefined): FormField[] {
  const radio = (list: keyof CampChoices) => ({
    control: 'radio' as const,
    options: () => choices()?.[list]?.map(({ key, value }) => ({ value: key, text: value })) ?? [],
  })
  const nameInput = { control: 'text', placeholder: '请输入姓名', maxlength: 6, ...nameFormat } as const
  const starred: FormField[] = [
    { key: 'name', label: '姓名', missing: '请输入姓名', looksUp: true, ...nameInput },
    { key: 'gender', label: '性别', ...radio('gender_list') },
    { key: 'mobile', label: '手机号', placeholder: '请输入手机号', missing: '请输入手机号', ...mobileInput },
    { key: 'idcard', label: '身份证号', placeholder: '请输入身份证号', missing: '请输入身份证号码', ...idCardInput },
    { key: 'meet_name', label: '对接人', missing: '请输入对接人姓名', ...nameInput },
    { key: 'area', label: '所在区域', control: 'region', placeholder: '请选择', missing: '请选择所在区域' },
    {
      key: 'photo',
      label: '正面照',
      control: 'photo',
      placeholder: '*请上传正面照片，照片清晰',
      missing: '请上传正面照',
    },
  ]
  return [
    ...starred.map(field => ({ ...field, isStarred: true })),
    { key: 'address', label: '常驻地址', control: 'text', placeholder: '请输入地址' },
    { key: 'social_job', label: '社会职务', control: 'text', placeholder: '请输入' },
    { key: 'business', label: '行业', control: 'text', placeholder: '请输入' },
    { key: 'on_business', label: '出差培训', ...radio('on_business_list') },
    { key: 'suggest', label: '其他建议', control: 'textarea', placeholder: '请输入' },
  ]
}
