import type { Attendee } from '@/areas/activity/api'
import { pageOf, type Handlers } from '../../core/handlers'
import { people, picture } from '../../core/people'
import { minuteOf } from '../../core/time'
import { isPartner } from '../earnings/sales'
import { activities, categories, findActivity, type Activity } from './activities'
import { programmes } from './art'
import { camps, findCamp } from './camps'
import {
  addressOf,
  datesOf,
  endOf,
  fitsFilter,
  inListOrder,
  listedFields,
  periodText,
  recordFields,
  signUpPeriod,
} from './offers'
import { isInCamp, signUpsOf, takenCampPlaces, takenPlaces } from './signUps'

export const sponsor = { name: '阿岚的茶室', tel: '13800000004' }

const subtitleOf = ({ name, tagline }: Activity) => String.raw`${name}\n${tagline}`

const attendees: Attendee[] = ['沈木兮', '杨一帆', '段青青', '赵明远', '李春和', '苏晓棠', '董云舒'].map(
  (name, index) => ({
    name,
    level_text: index % 3 ? '会员' : '业务合伙人',
    area_name: ['云南省大理州', '云南省昆明市', '四川省成都市'][index % 3]!,
  }),
)
const groupsOf = (...assistants: string[]) =>
  assistants.map((name, group) => ({
    name,
    sign_arr: attendees.filter((_, index) => index % assistants.length === group),
  }))

export const catalogueActions = {
  'activity/index': ({ page, cate_id, ...filter }, { visitor, origin }) => {
    const found = activities.filter(row => (!cate_id || String(row.category) === cate_id) && fitsFilter(row, filter))
    const rows = inListOrder(found).map(activity => ({
      ...listedFields(activity, signUpsOf(visitor, activity).length > 0, origin),
      ...datesOf(activity),
      sub_name: activity.tagline.replace('，', String.raw`，\n`),
    }))
    return pageOf(rows, page)
  },
  'activity/show': ({ activity_id }, { visitor, origin }) => {
    const activity = findActivity(activity_id)
    return {
      ...listedFields(activity, signUpsOf(visitor, activity).length > 0, origin),
      ...recordFields(activity, 'act', origin),
      sub_name: subtitleOf(activity),
      cate_id_text: categories.find(({ id }) => id === activity.category)!.name,
      sign_count: takenPlaces(activity),
      sign_at: signUpPeriod(activity),
      open_at: periodText(activity.startsAt, endOf(activity)),
      max_subs_count: activity.maxSeats,
      address: addressOf(activity),
      sponsor_name: sponsor.name,
      sponsor_tel: sponsor.tel,
      detail_image: picture(programmes.activity, origin),
      sign_image: activity.hasGroups ? picture(programmes.review, origin) : '',
      apply_detail: activity.fields,
      apply_notice: 'signactivityInstructions',
      survey_id: activity.surveyId ?? 0,
      show_signin: activity.hasNoCheckIn ? 0 : 1,
      images: activity.images.map(path => picture(path, origin)),
      videos: activity.videos.map(path => picture(path, origin)),
      is_show_permission: visitor && activity.staff.includes(visitor.id) ? 1 : 0,
    }
  },
  'activity/signIndex': ({ activity_id }) => {
    const { status, hasGroups } = findActivity(activity_id)
    return { data: status !== 3 ? [] : hasGroups ? groupsOf('阿岚', '青禾') : attendees }
  },

  'activity_tc/index': ({ page, ...filter }, { visitor, origin }) => {
    const rows = inListOrder(camps.filter(camp => fitsFilter(camp, filter))).map(camp => ({
      ...listedFields(camp, isInCamp(visitor, camp), origin),
      sub_name: camp.tagline,
      sign_at_text: signUpPeriod(camp),
    }))
    return pageOf(rows, page)
  },
  'activity_tc/show': ({ activity_id }, { visitor, origin }) => {
    const camp = findCamp(activity_id)
    return {
      ...listedFields(camp, isInCamp(visitor, camp), origin),
      ...recordFields(camp, 'act_tc', origin),
      sign_count: takenCampPlaces(camp),
      detail_image: picture(programmes.camp, origin),
      open_at_text: periodText(camp.startsAt, endOf(camp)),
      open_camp_at_text: camp.isOpeningUnknown ? '' : minuteOf(camp.startsAt),
      full_address: addressOf(camp),
      is_full: takenCampPlaces(camp) >= camp.capacity ? 1 : 0,
      scope_hint_status: camp.isForPartners && !isPartner(visitor) ? 1 : 0,
      scope_hint_text: camp.isForPartners ? '业务合伙人' : '',
      coach_list: camp.coaches.map((id, index) => {
        const { nickname, avatar, mobile } = people.get(id)!
        return { name: nickname, avatar: picture(avatar, origin), coach_level: index ? '教练' : '总教练', tel: mobile }
      }),
    }
  },
  'activity_tc/signIndex': ({ activity_id }) => ({
    data: findCamp(activity_id).status === 3 ? groupsOf('阿岚', '') : [],
  }),
} satisfies Partial<Handlers>
