/*
 * Defines the field sets and the templates built from them. A seed names a title, an icon and a
 * kind; the kind supplies the intro and a function that makes the fields. Because these are
 * functions, each template and each seeded form that calls one gets field objects of its own. The
 * exported sets are also used directly for seeded forms and for the sample exam result.
 */
import type { SurveyField } from '@/areas/form/api'
import { table } from '../../core/tables'
import { choice, field, marked, mobileField, nameField, remarkField } from './fields'

export interface Template {
  /**
   * The position in `seeds` plus 1.
   */
  id: number
  title: string
  /** A Fluent emoji. */
  icon: string
  intro: string
  /**
   * A form copied from the template takes these over, exam answers included; showForm strips those
   * before anyone sees them.
   */
  fields: SurveyField[]
}

/**
 * The seeded answers made by `guest` follow this order, so a change here needs the same change
 * there. The asterisk makes 上午场 and 滇红 the defaults.
 */
export const meetingFields = () => [
  nameField(),
  mobileField(),
  choice('radio', '参加场次', '*上午场 下午场', { require: 1 }),
  choice('checkbox', '想喝的茶', '普洱 *滇红 白茶 乌龙'),
  choice('select', '同行人数', '1人 2人 3人及以上'),
  field('date', '生日', { require: 1 }),
  field('time', '到场时间'),
  field('datetime', '返程时间'),
  field('area', '所在地区', { require: 1 }),
  field('images', '个人照片', { require: 1, max: 2048 }),
  remarkField('留言'),
]

/**
 * Five fields; the seeded answers to form 12 follow their order. The phone number may stay empty
 * but must be a mobile number once given.
 */
export const surveyFields = () => [
  choice('radio', '总体满意度', '非常满意 满意 一般 不满意', { require: 1 }),
  choice('checkbox', '最喜欢的环节', '分享 体验 交流 茶歇'),
  choice('select', '从哪里得知', '朋友推荐 *澄岫视界 线下门店 其他'),
  remarkField('意见和建议'),
  field('text', '手机号', { value: 'mobile' }, '方便我们回访，可不填'),
]

/**
 * Five of the seven fields are marked, which makes 5 * 20 = 100 points and agrees with the intro
 * of the exam kind. A marked answer must be spelled like its option, and the tea question needs
 * both names to count.
 */
export const examFields = () => [
  nameField(),
  marked(choice('radio', '普洱茶产自哪个省', '福建 云南 浙江'), '云南'),
  marked(choice('checkbox', '哪些属于绿茶', '龙井 碧螺春 铁观音 正山小种'), '龙井', '碧螺春'),
  marked(choice('select', '冲泡绿茶的水温', '60℃ 85℃ 100℃'), '85℃'),
  marked(field('text', '《茶经》的作者', {}, '请输入作者'), '陆羽'),
  marked(field('textarea', '白族三道茶的滋味依次是', {}, '请输入答案'), '一苦二甜三回味'),
  field('images', '晒一晒你的茶席', { max_count: 3 }),
]

/** Every rule, two areas, a choice without options and a type that the app doesn't know. */
export const registrationFields = () => [
  nameField(),
  mobileField(),
  field('text', '邮箱', { value: 'email' }, '请输入邮箱'),
  field('text', '身份证号', { require: 1, value: 'idcard', max: 18 }, '请输入身份证号'),
  field('text', '摊位数量', { value: 'numeric', unsigned_int: '1' }, '请输入正整数'),
  field('text', '客单价', { value: 'numeric', keep_two: 1 }, '如 12.50'),
  field('area', '户籍所在地', { require: '1' }),
  field('area', '经营所在地'),
  field('images', '身份证正反面', { require: 1, count: '2', max: '2048' }),
  field('images', '商品照片', { count: 0, min_count: '1', max_count: 4 }),
  field('select', '摊位区域'),
  field('signature', '手写签名', { require: 1 }),
]

const signUpFields = () => [nameField(), mobileField(), choice('radio', '是否首次参加', '是 否'), remarkField('备注')]

/**
 * `fields` holds the function and not its result, so that each template can call it for itself.
 */
const kinds = {
  meeting: { intro: '一壶好茶，几位老友。请留下信息，方便我们为您留座。', fields: meetingFields },
  exam: { intro: '共五道计分题，每题 20 分，交卷后即可查看答案。', fields: examFields },
  registration: { intro: '资料仅用于资格审核，请如实填写。', fields: registrationFields },
  survey: { intro: '只需一分钟，您的意见会让下一次更好。', fields: surveyFields },
  signUp: { intro: '名额有限，报满即止。', fields: signUpFields },
  notice: { intro: '本周六上午九点准时开始，无需报名，欢迎直接到场。', fields: () => [] },
}

/**
 * Order matters: the position gives the id, and forms.ts turns entries 7 to 16 into forms. A new
 * entry is best added at the end, where it moves neither. The 24 entries fill four pages of 6 in
 * survey/tplIndex.
 */
const seeds: [title: string, icon: string, kind: keyof typeof kinds][] = [
  ['茶会报名', 'teapot', 'meeting'],
  ['茶文化知识测验', 'graduation-cap', 'exam'],
  ['市集摊主登记', 'circus-tent', 'registration'],
  ['活动满意度调查', 'smiling-face-with-hearts', 'survey'],
  ['读书会报名', 'books', 'signUp'],
  ['会议通知', 'megaphone', 'notice'],
  ['新品品鉴会', 'honey-pot', 'meeting'],
  ['周末徒步报名', 'hiking-boot', 'signUp'],
  ['门店服务回访', 'convenience-store', 'survey'],
  ['亲子手作课报名', 'artist-palette', 'signUp'],
  ['新人茶艺考核', 'memo', 'exam'],
  ['供应商入驻登记', 'package', 'registration'],
  ['生日会邀请', 'birthday-cake', 'meeting'],
  ['志愿者招募', 'handshake', 'signUp'],
  ['培训效果反馈', 'bar-chart', 'survey'],
  ['果园采摘报名', 'strawberry', 'signUp'],
  ['年会出席确认', 'party-popper', 'meeting'],
  ['健康讲座报名', 'stethoscope', 'signUp'],
  ['露营活动报名', 'camping', 'signUp'],
  ['产品体验问卷', 'light-bulb', 'survey'],
  ['摄影采风报名', 'camera', 'signUp'],
  ['合伙人见面会', 'briefcase', 'meeting'],
  ['环湖骑行报名', 'bicycle', 'signUp'],
  ['中秋联欢报名', 'moon-cake', 'signUp'],
]

/**
 * `kinds[kind].fields()` is called once per seed, so two meetings don't share field objects.
 */
export const templates = table<Template>('form templates', () =>
  seeds.map(([title, icon, kind], at) => ({
    id: at + 1,
    title,
    icon,
    intro: kinds[kind].intro,
    fields: kinds[kind].fields(),
  })),
)
