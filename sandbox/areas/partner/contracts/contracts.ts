import type { SignatureField } from '@/areas/partner/contracts/api'
import { refuse } from '../../../core/refuse'

export interface Contract {
  id: number
  name: string
  /** The user who reviews its signatures. Without one the platform does, in the panel. */
  issuer?: number
  /** Party A. */
  party: string
  /** What the parties agree to work on. */
  subject: string
  /** For signing by hand. */
  fields: SignatureField[]
}

export const platformCompany = '云南澄岫数字科技有限公司'
const issuerCompany = '大理小满生态农业服务有限公司'

const name: SignatureField = { title: '乙方签名', value: 'w_name', intro: '本人姓名' }
const allFields: SignatureField[] = [
  name,
  { title: '抄写承诺', value: 'w_promise', intro: '本人已阅读并同意遵守以上全部条款' },
  { title: '签署日期', value: 'w_date', intro: '今天的日期' },
]

/** The one that partner applications lead to. */
export const partnerContract = 30
/** The one that the home tab's menu offers for signing by hand. */
export const handwrittenContract = 33
export const authKey = 'k7Qm2xVd'

const ofPlatform = { party: platformCompany, fields: [name] }
const ofIssuer = { party: issuerCompany, fields: [name], issuer: 3 }

export const contracts: Contract[] = [
  { ...ofIssuer, id: 1, name: '合伙人合作协议', subject: '本地农产品的推广与销售' },
  { ...ofIssuer, id: 2, name: '古城周末市集摊位合作协议', subject: '市集摊位的使用与经营' },
  { ...ofIssuer, id: 3, name: '春茶采摘季劳务协议', subject: '春茶的采摘与初制' },
  { ...ofPlatform, id: partnerContract, name: '业务合伙人协议', subject: '平台业务的区域推广与商家服务' },
  { ...ofPlatform, id: 31, name: '社群合伙人协议', subject: '社群的组建与会员服务' },
  { ...ofPlatform, id: 32, name: '活动场地使用协议', subject: '活动场地的提供与使用' },
  { ...ofPlatform, id: handwrittenContract, name: '诚信经营承诺书', subject: '平台内的诚信经营', fields: allFields },
]

export const findContract = (id: string | number) =>
  contracts.find(contract => String(contract.id) === String(id)) ?? refuse('合同不存在')
