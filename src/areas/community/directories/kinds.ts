/*
 * Ties each directory's `type` to its texts, host action and row layout, so that a caller needs
 * only the number. The rows come back as a union of three shapes, and `row` tells which of them a
 * type has.
 */
import type { ListReply } from '@/common/data/list'
import { request } from '@/config/request'
import type { Company, DirectoryQuery, Member, Partner } from '../api'

export type Entry = Company | Partner | Member

/** By the `type` of the search page. */
export const directories = {
  1: { title: '合作公司', hint: '公司名称、负责人', action: 'social_group/agentCompanyIndex', row: 'company' },
  2: { title: '区域公司', hint: '请输入搜索内容', action: 'social_group/areaCompanyIndex', row: 'company' },
  3: { title: '业务合伙人', hint: '账号、名称', action: 'social_group/partnerIndex', row: 'partner' },
  4: { title: 'zu列表', hint: '姓名', action: 'social_group/iaIndex', row: 'member' },
} as const
export type DirectoryType = keyof typeof directories

export const readDirectory = (type: DirectoryType, query: DirectoryQuery): Promise<ListReply<Entry>> =>
  request(directories[type].action, query)
