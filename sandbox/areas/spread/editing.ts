/*
 * Lets a leader create, change and delete his activities and manage their pictures and videos.
 * Input passes through checkedFields, which turns the texts into an activity's fields or refuses
 * them, before a table is touched. What may change depends on statusOf: before the start the
 * checked fields, while under way the end alone, afterwards neither. Except for store, the
 * handlers get the activity through ownOuting, which refuses those who don't own it.
 */
import type { ActivityFields } from '@/areas/spread/api'
import { isMobile } from '../../core/fields'
import type { Handlers, Texts } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { regionPath } from '../../core/regions'
import { minute, parseTime } from '../../core/time'
import { addToGallery, removeFromGallery } from '../form/gallery'
import { outings, outingSignUps, ownOuting, signUpsFor, statusOf } from './outings'

/** Reads a time in the host's zone. */
const timeOf = (text = '') => parseTime(text) || refuse('时间格式不正确')

/**
 * Exactly 30 minutes is enough. An end before the start gives a negative length and is refused by
 * the same test.
 */
function checkedEnd(startsAt: number, text: string | undefined) {
  const endsAt = timeOf(text)
  return endsAt - startsAt >= 30 * minute ? endsAt : refuse('活动时长不能少于30分钟')
}

function checkedFields(fields: Partial<Texts<ActivityFields>>) {
  const { name = '', leader_name = '', leader_tel = '', address = '' } = fields
  // A missing value becomes NaN, which the address check below catches together with 0.
  const [district, latitude, longitude] = [
    Number(fields.district_id),
    Number(fields.latitude),
    Number(fields.longitude),
  ]
  if (![name, leader_name, address].every(text => text.trim())) refuse('请填写完整的活动信息')
  if (!isMobile(leader_tel)) refuse('联系电话格式不正确')
  // The third part of the path is the district, so the id of a province or city alone isn't
  // enough.
  if (!regionPath(district)[2] || !latitude || !longitude) refuse('活动地址不正确')
  const startsAt = timeOf(fields.start_at)
  const endsAt = checkedEnd(startsAt, fields.end_at)
  return {
    name,
    leaderName: leader_name,
    leaderPhone: leader_tel,
    startsAt,
    endsAt,
    district,
    address,
    latitude,
    longitude,
  }
}

/** What a leader does with his activity. */
export const editingActions = {
  'activity_region/store': (fields, { user }) => {
    // Made once and left alone by update, so codes already shown keep working after an edit.
    const secret = crypto.randomUUID().slice(0, 8)
    outings.add({ owner: user.id, ...checkedFields(fields), secret, madeAt: Date.now(), images: [], videos: [] })
    return null
  },
  'activity_region/update': (fields, { user }) => {
    const outing = ownOuting(fields.id, user)
    const status = statusOf(outing)
    if (status === 2) refuse('活动已结束，不能修改')
    // Overwrites the checked fields; owner, secret, creation time and gallery stay.
    if (status === 0) Object.assign(outing, checkedFields(fields))
    else if (fields.start_at !== undefined) refuse('活动已开始，只能修改结束时间')
    else outing.endsAt = checkedEnd(outing.startsAt, fields.end_at)
    return null
  },
  'activity_region/destroy': ({ id }, { user }) => {
    const outing = ownOuting(id, user)
    if (statusOf(outing) > 0) refuse('活动已开始，不能删除')
    // The sign-ups go too, as presenceOf would refuse a sign-up whose activity is gone.
    for (const signUp of signUpsFor(outing)) outingSignUps.remove(signUp)
    outings.remove(outing)
    return null
  },
  'activity_region/fileStore': ({ id, type, value }, { user }) =>
    addToGallery(ownOuting(id, user), type, value.split(',')),
  'activity_region/fileDestroy': ({ id, type, value }, { user, origin }) =>
    removeFromGallery(ownOuting(id, user), type, value, origin),
} satisfies Partial<Handlers>
