import type { KeptExport } from '@/common/media/spreadsheet'
import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'survey/detail': { send: { id: Id }; reply: Survey }
    /** `detail`: the answers in the order of the fields, as JSON. */
    'survey/submit': { send: { id: Id; detail: string }; reply: FormResult | null }
    'survey/tplIndex': { send: { page: number }; reply: PageOf<TemplateRow> }
    'survey/tplDetail': { send: { id: Id }; reply: Survey }
    'survey/tplCopy': { send: { id: Id; title: string; intro: string } & CopyPlace }
    'survey/joinIndex': { send: Search; reply: PageOf<JoinedRow> }
    'survey/joinDetail': { send: { id: Id }; reply: { survey: Survey; fillout: { detail: Answer[] | null } | null } }
    'survey/createIndex': { send: Search; reply: PageOf<CreatedRow> }
    'survey/enable': { send: { id: Id } }
    'survey/disable': { send: { id: Id } }
    'survey/del': { send: { id: Id } }
    'survey/download': { send: { id: Id }; reply: { download_url: string } }
    'survey/createDetail': { send: { id: Id }; reply: CreatedForm }
    'survey/signDown': { send: { id: Id }; reply: { download_url: string } }
    /** `type` 0 checks in, 1 checks out. */
    'survey/sign': { send: { id: Id; type: 0 | 1 } }
    'survey/createFileUp': { send: { id: Id; type: 'image' | 'video'; value: string[] } }
    'survey/createFileDel': { send: { id: Id; type: 'image' | 'video'; value: string } }
    'market_log/home': { reply: { fields: SurveyField[] | null } }
    /** The answers by their fields' keys. */
    'market_log/submit': { send: Record<string, Answer> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** The tab that it opens with, by default the templates. */
    'pages/form/activity': { data: { tab: FormsTab } }
    'pages/form/form': { query: { id: Id } }
    /** `t` is the form's title. */
    'pages/form/result': { query: { id: Id; t: string } }
    'pages/form/resultExam': { query: { id: Id; t: string } }
    /** `type` 1 is a template, 2 one of the user's own forms. */
    'pages/form/formDetail': { query: { id: Id; type: 1 | 2 } }
    /** `id` is that of the user's answers, not of the form. */
    'pages/form/formDetail1': { query: { id: Id } }
    'pages/form/formCopy': { query: { id: Id } }
    'pages/form/sign': { query: { id: Id } }
    'pages/form/demeanour': { query: { id: Id } }
    /** `type` is the scanned code's source: "survey_sin" checks in, any other checks out. */
    'pages/form/signSuccess': { query: { id: Id; type: string } }
  }
}

declare module '@/kit/storage' {
  interface Stored {
    /** The reply to the last form that was sent. */
    formResult: FormResult | null
    formExcel: KeptExport[]
    /** What was entered for a copy that the host has refused, with the template's id. Its next try begins with it. */
    refusedFormCopy: { id: string; title: string; intro: string } & CopyPlace
  }
}

declare module '@/kit/events' {
  interface Events {
    /** A template has been copied, or may have been. */
    copySuccess: undefined
  }
}

/** The templates, the forms that the user has filled in, and his own. */
export type FormsTab = 'templates' | 'joined' | 'created'

/** Bounds, positions and scores come as numbers or as texts. */
export type Numeric = string | number
/** A list for checkboxes, pictures and areas; a text for every other type. */
export type Answer = string | string[]

interface Search {
  page: number
  keyword: string
}

export interface SurveyField {
  title: string
  /** In the work log: the name that its answer is sent under. */
  key?: string
  type: {
    /** The type's name, such as "text". */
    value: string
    placeholder?: string
    select?: { name: string; is_default?: number }[] | null
    valid?: { key: string; value: Numeric | null }[] | null
    /** The right answers. They come only with an exam's result. */
    exam?: { answer: string[] } | null
  }
}

export interface Survey {
  title: string
  intro?: string | null
  address?: string | null
  latitude?: Numeric | null
  longitude?: Numeric | null
  detail: SurveyField[] | null
}

export interface ExamQuestion extends SurveyField {
  fill_answer: Answer | null
  /** 1 right, 0 wrong; anything else isn't marked. */
  is_right?: number | null
}

export interface ExamResult {
  score: Numeric
  rank: number | null
  exam_count: number | null
  total_score: Numeric | null
  join_count: number | null
  exam_detail?: ExamQuestion[] | null
}

export interface FormResult {
  message?: string
  exam?: ExamResult | '' | null
}

/** Empty texts until a place is chosen. */
export interface CopyPlace {
  address: string
  latitude: Numeric
  longitude: Numeric
}

export interface TemplateRow {
  id: number
  image: string
  title: string
}

export interface JoinedRow {
  id: number
  survey: { title: string; created_at: string } | null
}

export interface CreatedRow {
  id: number
  title: string
  created_at: string
  fillout_count: number
  /** 1: it takes answers. */
  status: number
  qrcode: string
}

export interface CreatedForm {
  /** Empty if the form has no such code. */
  signin_qrcode: string
  signout_qrcode: string
  images: string[] | null
  videos: string[] | null
}
