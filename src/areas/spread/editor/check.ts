import dayjs from 'dayjs'
import { firstProblem } from '@/common/data/checks'
import type { ActivityFields } from '../api'

const minute = 60_000

/** The first thing that keeps the form from being sent. */
export function problemOf(form: ActivityFields) {
  const duration = dayjs(form.end_at).diff(form.start_at)
  return firstProblem([
    [!form.leader_name, '请输入组长姓名'],
    [!form.leader_tel, '请输入联系电话'],
    [!form.name, '请输入活动名称'],
    [!form.start_at, '请选择活动开始时间'],
    [!form.end_at, '请选择活动结束时间'],
    [duration < 0, '结束时间不得早于开始时间'],
    [duration < 30 * minute, '活动结束时间必须大于活动开始时间30分钟'],
    [form.district_id === '', '请选择主办市区'],
    [form.latitude === '', '请选择详细地址'],
    [!form.address, '请输入详细地址'],
  ])
}

/** A stored start may change until two hours before it. */
export const canMoveStart = (start: string, now = Date.now()) => dayjs(start).diff(now) >= 120 * minute
