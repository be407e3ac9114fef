/*
 * Handles partner applications from the form to the payment. An application starts unpaid and is
 * then paid through a bill or by a transfer whose screenshot goes into review; a refused transfer
 * may be sent again. Lookups go through visibleTo, so a user reaches only applications that they
 * filed or are the partner of, and others are refused as not existing.
 */
import type { NewApplication } from '@/areas/partner/applications/api'
import { pageOf, type Handlers, type Texts } from '../../../core/handlers'
import { openBill, yuan } from '../../../core/money'
import { byAccount, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { regionPath } from '../../../core/regions'
import { isItemKey, items, type Item } from './items'
import { billKind } from './payment'
import { applications, statuses, type StoredApplication } from './table'
import { detailOf, summaryOf } from './views'
import { redeem } from './vouchers'

const visibleTo = ({ id }: Person) => applications.filter(({ filer, partner }) => filer === id || partner === id)
const findFor = (user: Person, fits: (application: StoredApplication) => boolean) =>
  visibleTo(user).find(fits) ?? refuse('申请不存在')

/**
 * Only items of type "goods" come through here, as the others have nothing to ship.
 */
function receiverFrom(sent: Texts<NewApplication>) {
  const district = Number(sent.district_id)
  if (!sent.receive_name || !sent.receive_tel || !sent.receive_address) refuse('请填写收货信息')
  // An incomplete region path has an empty place in it, which refuses the district.
  if (!regionPath(district).every(Boolean)) refuse('请选择所在区域')
  return { name: sent.receive_name, phone: sent.receive_tel, street: sent.receive_address, district }
}

export const applicationActions = {
  'partner_apply/config': () => ({
    apply_items: Object.entries<Item>(items).map(([key, { type, name, suffix }]) => ({
      key,
      type,
      value: name,
      suffix,
    })),
  }),
  'partner_apply/index': ({ page, keyword = '' }, { user }) => {
    const rows = visibleTo(user)
      .toSorted((a, b) => b.at - a.at)
      .map(summaryOf)
    // The keyword is applied before the paging, so pages are cut from the matches. An empty
    // keyword matches every nickname.
    return pageOf(
      rows.filter(({ apply_user }) => apply_user!.nickname.includes(keyword.trim())),
      page,
    )
  },
  'partner_apply/infoSubmit': (sent, { user }) => {
    if (user.disabled.includes('partner_apply')) refuse('您没有申请权限')
    // isItemKey looks at own keys only, so a text such as "toString" is refused and `items[item]`
    // below has an entry.
    const item = isItemKey(sent.item_key) ? sent.item_key : refuse('申请项目不存在')
    const partner = byAccount(sent.apply_mobile) ?? refuse('业务合伙人账号不存在')
    const assistant = byAccount(sent.share_mobile) ?? refuse('服务助教账号不存在')
    if (partner === assistant) refuse('服务助教不能是业务合伙人本人')
    // The item is stored by key and the fee isn't copied, so a changed fee in `items` also applies
    // to applications still unpaid. payKey is what the payment request uses to find the
    // application.
    const { id } = applications.add({
      filer: user.id,
      partner: partner.id,
      assistant: assistant.id,
      item,
      receiver: items[item].type === 'goods' ? receiverFrom(sent) : undefined,
      at: Date.now(),
      status: statuses.unpaid,
      payKey: crypto.randomUUID(),
    })
    return { id }
  },
  'partner_apply/detail': ({ id }, { user, origin }) =>
    detailOf(
      findFor(user, application => String(application.id) === id),
      origin,
    ),
  'partner_apply/pay': ({ pay_uk, pay_amount, pay_type }, { user }) => {
    const { id, item, status } = findFor(user, ({ payKey }) => payKey === pay_uk)
    const { fee } = items[item]
    if (status !== statuses.unpaid) refuse('该申请已支付或正在审核')
    // The sent amount is only compared, as text in the format of `yuan`; the bill is opened with
    // the item's own fee.
    if (pay_amount !== yuan(fee)) refuse('支付金额有误')
    if (pay_type !== 'wechat' && pay_type !== 'alipay') refuse('不支持该支付方式')
    return openBill(user, fee, billKind, id, pay_type === 'wechat' ? 'wxpay' : 'alipay')
  },
  'partner_apply/payOffline': ({ id, pay_image }, { user }) => {
    const application = findFor(user, one => String(one.id) === id)
    // A refused transfer can be tried again here, while one in review can't be replaced.
    if (application.status !== statuses.unpaid && application.status !== statuses.transferRefused)
      refuse('该申请已支付或正在审核')
    if (!/^https?:\/\//.test(pay_image)) refuse('请上传转账截图')
    // Clearing the remark removes the reason of an earlier refusal once the new proof is in
    // review.
    Object.assign(application, { status: statuses.transferInReview, proof: pay_image, remark: '' })
    return null
  },
  'partner_apply/qrcodeVerify': ({ uk }, { user }) => {
    redeem(uk, user.id)
    return null
  },
} satisfies Partial<Handlers>
