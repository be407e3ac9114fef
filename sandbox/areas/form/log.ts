/*
 * Lets one user fill in and send a daily work log. Unlike the answers to a form, these are stored
 * under the `key` of each field and not by position. Both handlers check the right first, and the
 * field list is built anew on each call.
 */
import type { Handlers } from '../../core/handlers'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { choice, field } from './fields'

export const keepsWorkLog = ({ id }: Person) => id === 3

/**
 * The property names become the keys, and their order here is the order of the fields.
 */
export const logFields = () =>
  Object.entries({
    day: field('date', '工作日期', { require: 1 }),
    place: field('text', '走访地点', { max: 10 }, '请输入走访地点'),
    area: field('area', '所在地区'),
    phone: field('text', '店铺电话', { value: 'mobile' }, '没有请填“无”'),
    visits: field('numeric', '拜访人数', undefined, '请输入人数'),
    ways: choice('checkbox', '推广方式', '*地推 茶会 电话回访'),
    photos: field('images', '现场照片', { min_count: 1, max_count: 3, max: 2048 }),
    summary: field('textarea', '今日总结', { max: 200 }, '请输入今日总结'),
  }).map(([key, made]) => ({ ...made, key }))

export const logEntries = table<{ id: number; user: number; at: number; answers: Record<string, string> }>('work log')

const checkRight = (user: Person) => keepsWorkLog(user) || refuse('您没有填写日志的权限')

export const logActions = {
  'market_log/home': (_, { user }) => {
    checkRight(user)
    return { fields: logFields() }
  },
  'market_log/submit': (answers, { user }) => {
    checkRight(user)
    // The pattern also matches `textarea`, so place, phone, visits and summary must be filled in,
    // whatever their rules say. The string `'0'` counts as filled.
    const missing = logFields().find(({ key, type }) => /text|numeric/.test(type.value) && !answers[key])
    if (missing) refuse(`${missing.title}不能为空`)
    // Runs after the check for missing answers, so `visits` is known to be there. `12` passes,
    // `1.5` and `-1` don't.
    if (!/^\d+$/.test(answers.visits!)) refuse('拜访人数必须是整数')
    logEntries.add({ user: user.id, at: Date.now(), answers })
    return null
  },
} satisfies Partial<Handlers>
