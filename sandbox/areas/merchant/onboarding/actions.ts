/*
 * Takes a shop application through three checked steps and then submits it. Each `shop/check`
 * stores a new draft with its own step and those before it, and returns a key: step 1 gives key A,
 * step 2 sends A and gets B, step 3 sends B and gets C. `shop/add` or `shop/update` then turns the
 * draft of C into an application. Earlier drafts are left unchanged, so a step can be redone from
 * the key before it.
 */
import type { Identity, Licences, ShopFacts } from '@/areas/merchant/onboarding/api'
import { isMobile } from '../../../core/fields'
import type { BusinessHandlers } from '../../../core/handlers'
import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { regionPath } from '../../../core/regions'
import { table } from '../../../core/tables'
import { trades } from '../../local/trades'
import { categories } from '../../mall/shops'
import { checkShopName, merchantIdOf, ownShop } from '../shops'
import { applications, identities, isAssistant, type ShopApplication } from './applications'

type Sent = Record<string, string | undefined>
type Steps = Pick<ShopApplication, 'shop' | 'identity' | 'licences'>

/** The steps checked so far, by key. A key stays valid until a submission uses it up. */
const drafts = table<{ id: string; user: number; steps: Partial<Steps> }>('application drafts')

/** The draft that has passed the step which gives `part`. */
const draftWith = (part: keyof Steps, key: string | undefined, user: Person) =>
  drafts.find(draft => draft.id === key && draft.user === user.id && draft.steps[part]) ??
  refuse('申请信息已过期，请重新填写')

const categoriesOf = (type: number) =>
  (type === 1 ? categories.filter(({ parent, name }) => !parent && name !== '推荐') : trades).map(({ id, name }) => ({
    id,
    name,
  }))

/**
 * Missing and empty text are both refused, while '0' passes. Only the given names are copied, so
 * other sent fields do not get into the application.
 */
const required = <Name extends string>(sent: Sent, names: Name[]) =>
  Object.fromEntries(names.map(name => [name, sent[name] || refuse('请填写完整的资料')])) as Record<Name, string>

function readShop(sent: Sent): ShopFacts {
  const shop_type = sent.shop_type === '1' ? 1 : 2
  const shop_category: number[] = JSON.parse(sent.shop_category || '[]')
  const area_ids: number[] = JSON.parse(sent.area_ids || '[]')
  checkShopName(sent.shop_name)
  // Only the first category is checked against those on offer; an empty list gives NaN, which
  // equals no id and is refused.
  if (!categoriesOf(shop_type).some(({ id }) => id === Number(shop_category[0]))) refuse('请选择店铺类型')
  if (!regionPath(Number(area_ids[2]))[2]) refuse('请选择店铺地址')
  if (![sent.dtl_tell, sent.inviter_mobile].every(isMobile)) refuse('手机号格式不正确')
  return {
    shop_type,
    shop_category,
    area_ids,
    ...required(sent, ['shop_name', 'dtl_contact_name', 'dtl_tell', 'dtl_address', 'shop_lat', 'shop_lan']),
    ...required(sent, ['dtl_headimage', 'dtl_cover_photo', 'inviter_name', 'inviter_mobile']),
    ...required(sent, ['dtl_opentime_start', 'dtl_opentime_end']),
  }
}

function readIdentity(sent: Sent, user: Person): Identity {
  // Any source but '2' is read as a new identity with its card details. '2' only points to a
  // stored identity, which must belong to the same merchant.
  if (sent.sp_source !== '2')
    return { sp_source: 1, ...required(sent, ['sp_name', 'sp_card_id', 'sp_card_positive', 'sp_card_reverse']) }
  const known = identities.get(sent.sp_id)
  return known?.owner === merchantIdOf(user) ? { sp_source: 2, sp_id: known.id } : refuse('个人信息不存在')
}

const readLicences = (sent: Sent): Licences => required(sent, ['dtl_business_license', 'dtl_business_certificate'])

/**
 * Any step but '1' and '2' is read as step 3. Copying the earlier draft's steps is what carries
 * them forward.
 */
function readStep(sent: Sent, user: Person): Partial<Steps> {
  if (sent.step === '1') return { shop: readShop(sent) }
  if (sent.step === '2') return { ...draftWith('shop', sent.check_key, user).steps, identity: readIdentity(sent, user) }
  return { ...draftWith('identity', sent.check_key, user).steps, licences: readLicences(sent) }
}

/** Uses up the key of step 3. */
function takeSubmission(key: string, user: Person) {
  // Asking for `licences` is enough to know that all three parts are there, since step 3 builds on
  // a draft with an identity and step 2 on one with a shop.
  const draft = draftWith('licences', key, user)
  drafts.remove(draft)
  return { ...(draft.steps as Steps), status: 0 as const, remark: '' }
}

export const onboardingActions = {
  'shop/config': (_, { user }) => ({
    online_cate_list: categoriesOf(1),
    offline_cate_list: categoriesOf(2),
    personal_list: identities
      .filter(({ owner }) => owner === merchantIdOf(user))
      .map(({ id, sp_name }) => ({ sp_id: id, sp_name })),
  }),
  'shop/detail': ({ shop_id }, { user }) => {
    // The id is tried as an application first, and as a shop only if no application has it.
    const application = applications.get(shop_id)
    if (!application) return { audit_status: 1, shop_type: ownShop(user, shop_id).type }
    const { owner, status, remark, shop, identity, licences } = application
    const audit = { audit_status: status, audit_remark: remark, shop_type: shop.shop_type }
    // Comes before the owner check, which could otherwise refuse an assistant. Assistants get the
    // audit state and no details.
    if (isAssistant(user, application)) return audit
    if (owner !== merchantIdOf(user)) refuse('店铺不存在')
    const area_ids_text = regionPath(Number(shop.area_ids[2])).join(' ')
    // The identity goes only to the owner in person, not to others who act under the same merchant
    // id. Spreading `false` adds nothing.
    return { ...audit, ...shop, area_ids_text, ...(owner === user.id && identity), ...licences }
  },
  'shop/check': (sent, { user }) => ({
    check_key: drafts.add({ id: crypto.randomUUID(), user: user.id, steps: readStep(sent, user) }).id,
  }),
  'shop/add': ({ check_key }, { user }) => {
    applications.add({ owner: merchantIdOf(user), ...takeSubmission(check_key, user) })
    return null
  },
  'shop/update': ({ check_key, shop_id }, { user }) => {
    const application =
      applications.find(({ id, owner }) => String(id) === shop_id && owner === merchantIdOf(user)) ??
      refuse('店铺不存在')
    // Checked before `takeSubmission`, which removes the draft, so a refusal here leaves the key
    // usable.
    if (application.status === 1) refuse('店铺已通过审核')
    Object.assign(application, takeSubmission(check_key, user))
    return null
  },
} satisfies Partial<BusinessHandlers>
