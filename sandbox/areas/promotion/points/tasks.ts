/*
 * Pays points for small daily tasks and lists them with their state. Handlers elsewhere, such as
 * the wheel's, report a task as done, and a set of keys remembers it.
 */
import type { PointsTask } from '@/areas/promotion/points/api'
import { changeBalance } from '../../../core/money'
import type { Person } from '../../../core/people'
import { memory } from '../../../core/tables'
import { today } from '../calendar'

const tasks = {
  wheel: { title: '转一次幸运转盘', integral: 5, app_page_path: '/pages/template/member_center/activity' },
  favourite: { title: '收藏一件商品', integral: 10, app_page_path: '/pages/template/goodsDetails/goodsDetails?id=2' },
  follow: { title: '关注一家店铺', integral: 10, app_page_path: '/pages/template/shop/shop?id=1' },
  moment: { title: '发布一条动态', integral: 20, app_page_path: '/pages/find/add-moment/add-moment?type=text' },
}

const doneTasks = memory('done tasks', () => new Set<string>())
/**
 * The day is part of the key, so yesterday's entries stop matching and the tasks open again
 * without a reset.
 */
const keyOf = (user: Person, task: string) => `${today()} ${user.id} ${task}`

/** For the handler in which a task is done. Each earns its points once a day. */
export function completeTask(user: Person, task: keyof typeof tasks) {
  if (doneTasks().has(keyOf(user, task))) return
  // With the key noted, a second call on the same day ends at the check above.
  doneTasks().add(keyOf(user, task))
  changeBalance(user, 'points', tasks[task].integral, `完成任务：${tasks[task].title}`)
}

export const tasksOf = (user: Person): PointsTask[] =>
  Object.entries(tasks).map(([name, task]) => ({ ...task, is_ok: doneTasks().has(keyOf(user, name)) }))
