import { reactive, ref } from 'vue'
import { useMoneyLog } from '@/common/money/log'
import type { PickerFormat } from '@/common/period'
import { request, type Api } from '@/config/request'
import { colors } from '@/kit/colors'
import type { MovementKind, ScoreQuery } from '../api'

export const movementKinds: { key: MovementKind; text: string }[] = [
  { key: '', text: '全部' },
  { key: '1', text: '加分' },
  { key: '2', text: '减分' },
]

export interface LogLook {
  title: string
  /** Above the total. */
  label: string
  picture: string
  /** Behind the white title once the page is scrolled. */
  color: string
}
interface ScoreLogSettings extends LogLook {
  action: Extract<keyof Api, `${string}ScoreIndex`>
  format?: PickerFormat
  order?: string
  /** It has a filter of its own in place of the choice of gains or deductions. */
  hasOwnFilter?: boolean
}

const studyLook: LogLook = { title: '我的积分', label: '总分', picture: 'integralBg.png', color: colors.info }
export const goldLook: LogLook = { title: '我的积分', label: '我的积分', picture: 'gold.png', color: colors.bronze }
const camp = { ...goldLook, order: 'created_at,desc' }

const scoreLogs = {
  myIntegral: { ...studyLook, action: 'study_class/userScoreIndex' },
  classIntegral: { ...studyLook, title: '班级积分', action: 'study_class/classScoreIndex', hasOwnFilter: true },
  partnerMyIntegral: { ...camp, action: 'partner_camp/userScoreIndex', format: 'month' },
  partnerClassIntegral: { ...camp, title: '小组积分', action: 'partner_camp/classScoreIndex', format: 'month' },
  trainIntegral: { ...camp, action: 'troop_camp/userScoreIndex' },
} satisfies Record<string, ScoreLogSettings>

/** The log of a class or a camp, for `<ScoreLog>`. `more` is what the page adds to each request. */
export function useScoreLog(name: keyof typeof scoreLogs, more?: () => Partial<ScoreQuery>) {
  const settings: ScoreLogSettings = scoreLogs[name]
  const { action, format, order, hasOwnFilter } = settings
  const kind = ref<MovementKind>('')
  const { list, period } = useMoneyLog(
    fields => request(action, { ...fields, type: hasOwnFilter ? undefined : kind.value, order, ...more?.() }),
    { once: true, format, of: more && [more] },
  )
  return reactive({ settings, kind, list, period })
}
