import { request } from '@/config/request'
import { readCompanyFile } from './open'

interface Film {
  title: string
  thumb: string
  /** Played one after the other. */
  addresses: string[]
}

interface Player {
  read: (id: string) => Promise<{ code: number; msg: string; data: Film | null }>
  /** The mini program's page, without the id. */
  cardPath: string
  canSave: boolean
}

export const players = {
  company: {
    async read(id) {
      const { data, ...reply } = await readCompanyFile(id)
      return { ...reply, data: data && { title: data.name, thumb: data.thumb, addresses: [data.detail] } }
    },
    cardPath: '/pagesTemplate/template/school/contentVideo?id=',
    canSave: true,
  },
  studyCentre: {
    async read(content_id) {
      const { data, ...reply } = await request('sdxy/collegeContentShow', { content_id })
      return { ...reply, data: data && { title: data.title, thumb: data.thumb, addresses: data.source_value } }
    },
    cardPath: '/pagesTemplate/template/school/schoolVideo?id=',
    canSave: false,
  },
} satisfies Record<string, Player>
