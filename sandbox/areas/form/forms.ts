/*
 * Holds the forms, the answers sent to them and the attendances, with seeds for each, and the
 * lookups that guard them. Handlers reach a form through findForm, ownForm or enabledForm,
 * depending on whether it must exist, belong to the user or be open. Seeded times count back from
 * now, so the samples stay recent. Templates 7 to 16 become forms 43 to 52, of which 43, 46, 49
 * and 52 start disabled.
 */
import type { Answer, Numeric, SurveyField } from '@/areas/form/api'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { day, hour } from '../../core/time'
import { film } from '../../services/cdn/films'
import { landmarks } from '../../services/map/places'
import { choice, field, mobileField, nameField, remarkField } from './fields'
import type { Gallery } from './gallery'
import { examFields, meetingFields, registrationFields, surveyFields, templates } from './templates'

export interface Form extends Gallery {
  id: number
  owner: number
  title: string
  intro: string
  /**
   * Absent when the organiser gave no address; showForm then sends empty strings.
   */
  place?: { address: string; latitude: Numeric; longitude: Numeric }
  /**
   * Stored answers refer to these by position, so reordering, adding or removing a field would
   * shift the answers already given.
   */
  fields: SurveyField[]
  /**
   * Milliseconds, used to sort newest first.
   */
  madeAt: number
  isEnabled: boolean
  /**
   * When false, survey/sign refuses a check-out and survey/createDetail gives no code for one.
   */
  hasCheckOut: boolean
}

/**
 * Starts a form enabled, with check-out and an empty gallery. The two arrays are created anew for
 * each form, because addToGallery pushes into them in place.
 */
export const newForm = (owner: number, title: string, intro: string, fields: SurveyField[]): Omit<Form, 'id'> => ({
  owner,
  title,
  intro,
  fields,
  madeAt: Date.now(),
  isEnabled: true,
  hasCheckOut: true,
  images: [],
  videos: [],
})

/**
 * `more` is spread last and so wins over the defaults of newForm, as with `hasCheckOut: false` for
 * form 42. The age replaces the `madeAt` that newForm has set.
 */
const seed = (id: number, daysAgo: number, form: Omit<Form, 'id'>, more: Partial<Form> = {}): Form => ({
  ...form,
  id,
  madeAt: Date.now() - daysAgo * day,
  ...more,
})

/**
 * Numbers the questions from 1, so `questions(200)` ends with 第200号货位的商品.
 */
const questions = (count: number) =>
  Array.from({ length: count }, (_, at) =>
    field('text', `第${at + 1}号货位的商品`, { require: 1, scope: 1, min: 2, max: 40 }, '请输入商品名称'),
  )

/** 12 is the home tab's, 301 that of the more-activities page, 21 follows a sign-up. From 41 on they are user 1's. */
export const forms = table<Form>('forms', () => [
  seed(12, 6, newForm(5, '有奖问卷', '说说您的体验，每周抽取十位朋友送出高山土蜂蜜。', surveyFields())),
  seed(
    21,
    20,
    newForm(5, '行前信息登记', '报名成功！请补充以下信息，方便我们安排食宿。', [
      nameField(),
      choice('radio', '住宿安排', '*标间 单间 不住宿'),
      choice('checkbox', '饮食禁忌', '不吃辣 素食 海鲜过敏'),
      field('datetime', '到达时间'),
    ]),
  ),
  seed(31, 3, newForm(4, '茶文化知识测验', '共五道计分题，每题 20 分。', examFields())),
  seed(32, 9, newForm(4, '古城市集摊主登记', '资料仅用于资格审核，请如实填写。', registrationFields()), {
    place: { ...landmarks.xizhou, latitude: '25.8512', longitude: '100.1306' },
  }),
  seed(33, 12, newForm(4, '周六例会', '本周六上午九点准时开始，无需报名。', []), { place: landmarks.dali }),
  seed(34, 30, newForm(4, '门店盘点', '', questions(5))),
  seed(35, 30, newForm(4, '总仓盘点', '', questions(200))),
  seed(
    36,
    18,
    newForm(4, '春茶品鉴打分', '请为每一款茶打分，最后留下您的姓名。', [
      ...Array.from({ length: 20 }, (_, at) => choice('radio', `第${at + 1}号茶样`, '很喜欢 喜欢 一般 不喜欢')),
      nameField(),
    ]),
  ),
  seed(41, 1, newForm(1, '周末茶会', '今年的春茶到了，请大家来尝第一泡。', meetingFields()), {
    place: landmarks.dali,
    images: ['teapot', 'teacup-without-handle', 'leaf-fluttering-in-wind', 'moon-cake'].map(name => `pic/${name}.png`),
    videos: [film('teapot').path],
  }),
  seed(42, 2, newForm(1, '邻里分享会反馈', '', surveyFields()), { hasCheckOut: false }),
  ...templates.all
    .slice(6, 16)
    .map(({ title, intro, fields }, at) =>
      seed(43 + at, 10 + 4 * at, newForm(1, title, intro, fields), { isEnabled: at % 3 > 0 }),
    ),
  seed(
    301,
    15,
    newForm(5, '商家登记', '登记您的店铺，平台会为您推荐合适的活动和客源。', [
      nameField(),
      mobileField(),
      field('area', '店铺地区', { require: 1 }),
      field('date', '开业日期', { require: 1 }),
      remarkField('主营业务'),
    ]),
  ),
])

/**
 * A missing id is refused like an unknown one, so callers get a form without testing for
 * undefined.
 */
export const findForm = (id: string | undefined) => forms.get(id) ?? refuse('表单不存在或已删除')

/**
 * Existence is checked before ownership, and the two cases give different messages.
 */
export function ownForm(id: string | undefined, user: Person) {
  const form = findForm(id)
  return form.owner === user.id ? form : refuse('只有创建者可以操作')
}

/**
 * Applies to the owner as well; survey/detail tests ownership itself before coming here.
 */
export function enabledForm(id: string | undefined) {
  const form = findForm(id)
  return form.isEnabled ? form : refuse('该表单已停用')
}

/**
 * One submission. `form` and `user` are ids, and `answers` runs parallel to the fields of that
 * form.
 */
export interface Fillout {
  id: number
  form: number
  user: number
  at: number
  /** Pictures are CDN paths or full addresses. */
  answers: Answer[]
}

/**
 * Gives eleven answers in the order of meetingFields. The empty string stands at the optional
 * 返程时间, and area and pictures are lists even when they hold one entry.
 */
const guest = (name: string, mobile: string, birthday: string, face: string): Answer[] => [
  name,
  mobile,
  '下午场',
  ['普洱', '白茶'],
  '2人',
  birthday,
  '14:30',
  '',
  ['云南省', '大理白族自治州', '大理市'],
  [`pic/${face}.png`],
  '想坐靠窗的位子，谢谢。',
]

export const fillouts = table<Fillout>('form answers', () => {
  const seeds: [form: number, user: number, answers: Answer[]][] = [
    [41, 1, guest('木兮', '13800000001', '1992-05-16', 'woman-artist')],
    [41, 3, guest('周小满', '13800000003', '1958-11-02', 'man-farmer')],
    [12, 1, ['满意', ['体验', '茶歇'], '朋友推荐', '希望周末也有活动。', '']],
    [31, 3, ['周小满', '云南', ['龙井', '碧螺春'], '85℃', '陆羽', '一苦二甜三回味', []]],
    [31, 5, ['陈掌柜', '云南', ['龙井'], '85℃', '陆羽', '', []]],
    [31, 8, ['青禾', '福建', [], '60℃', '陆羽', '', []]],
  ]
  // Spaces the rows an hour apart, from two hours ago for the first to seven hours ago for the
  // sixth.
  return seeds.map(([form, user, answers], at) => ({
    id: at + 1,
    form,
    user,
    answers,
    at: Date.now() - (at + 2) * hour,
  }))
})

/**
 * survey/sign keeps this to one row per form and user. `outAt` stays unset until check-out, and
 * the seeded visit to form 41 is already complete.
 */
export const attendances = table<{ id: number; form: number; user: number; inAt: number; outAt?: number }>(
  'form attendances',
  () => [{ id: 1, form: 41, user: 3, inAt: Date.now() - 2 * hour, outAt: Date.now() - hour }],
)
