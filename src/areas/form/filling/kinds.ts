import { pickPictures } from '@/common/pictures/upload'
import { request, type Id } from '@/config/request'
import { chooseImages } from '@/kit/device'
import type { Inputs } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { Survey } from '../api'
import type { Field, FieldSettings } from '../fields/field'

/** A form, with the user's answers where the page shows those. */
export type LoadedForm = Survey & { answers?: unknown }
interface Reply<Data> {
  code: number
  msg: string
  data: Data
}
type ResultRoute = 'pages/form/result' | 'pages/form/resultExam' | 'pages/form/resultLog'
export type ResultPage = [route: ResultRoute, ...inputs: Inputs<ResultRoute>]

/** One of the pages that show a form. */
export interface FormKind {
  fields: FieldSettings
  read(id: Id): Promise<Reply<LoadedForm | null>>
  /** Sends the answers. After a success, `data` is the page that takes the form's place. */
  send?(id: Id, title: string, fields: Field[]): Promise<Reply<ResultPage>>
}

const readOnly = (action: 'survey/detail' | 'survey/tplDetail'): FormKind => ({
  fields: { mode: 'preview' },
  read: id => request(action, { id }),
})

export const formKinds = {
  form: {
    fields: { mode: 'fill', pickPicture: () => pickPictures({ count: 1, compressed: true }) },
    read: id => request('survey/detail', { id }),
    async send(id, title, fields) {
      const reply = await request('survey/submit', { id, detail: JSON.stringify(fields.map(({ value }) => value)) })
      if (reply.code === 200) storage.set('formResult', reply.data)
      return { ...reply, data: [reply.data?.exam ? 'pages/form/resultExam' : 'pages/form/result', { t: title, id }] }
    },
  },
  template: readOnly('survey/tplDetail'),
  created: readOnly('survey/detail'),
  answers: {
    fields: { mode: 'answers' },
    async read(id) {
      const { data, ...reply } = await request('survey/joinDetail', { id })
      return { ...reply, data: data?.survey ? { ...data.survey, answers: data.fillout?.detail } : null }
    },
  },
  log: {
    fields: { mode: 'fill', isLog: true, pickPicture: () => chooseImages({ count: 1, compressed: true }) },
    async read() {
      const { data, ...reply } = await request('market_log/home')
      return { ...reply, data: data && { title: '日志', detail: data.fields } }
    },
    async send(_id, _title, fields) {
      const answers = Object.fromEntries(fields.map(({ key, value }) => [key, value]))
      return { ...(await request('market_log/submit', answers, { json: true })), data: ['pages/form/resultLog'] }
    },
  },
} satisfies Record<string, FormKind>
