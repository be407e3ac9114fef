import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'sdxy/collegeHome': { reply: { poster: string; type_list: { key: Id; value: string }[] } }
    /** `parent_id`: the folder. */
    'sdxy/collegeContentIndex': { send: { page: number; type: Id; parent_id?: Id }; reply: PageOf<StudyItem> }
    'sdxy/collegeContentShow': { send: { content_id: Id }; reply: StudyContent }
    'sdxy/companyIndex': { send: { page: number }; reply: PageOf<Company> }
    'sdxy/companyShow': { send: { id: Id }; reply: { poster: string; name: string } }
    /** `cate_id`: the category of a company's videos. */
    'sdxy/companyContentIndex': {
      send: { page: number; company_id: Id; type: CompanyTab; cate_id?: Id }
      reply: PageOf<CompanyItem>
    }
    'sdxy/cateIndex': { send: { type: 3; company_id: Id }; reply: { data: VideoCategory[] } }
    /** A file, or with `page` the pictures of a poster folder. */
    'sdxy/companyContentShow': { send: { content_id: Id; page?: number }; reply: CompanyFile | PosterPage }
    'sdxy/companyContentDetail': { send: { id: Id }; reply: PosterFile }
    'sdxy/passwdCheck': { send: { id: Id; passwd: string } }
    'sdxy/passwdExtract': { send: { id: Id }; reply: DownloadPassword }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/school/schoolDetail': { query: { id: Id } }
    'pages/template/school/schoolContent': { query: { id: Id; type: Id } }
    /** `detail_id`: a poster whose password is asked for at once. */
    'pages/template/school/content': { query: { id: Id; detail_id?: Id } }
    /** `id`: the category; `cid`: the company. */
    'pages/template/school/schoolVideoList': { query: { id: Id; cid: Id } }
    'pages/template/school/contentVideo': { query: { id: Id } }
    'pages/template/school/schoolVideo': { query: { id: Id } }
  }
}

declare module '@/kit/storage' {
  interface Stored {
    /** The title of the video list that opens next. */
    schoolVideoName: string
  }
}

export interface StudyItem {
  id: Id
  thumb: string
  title: string
  intro: string
  created_at: string
  /** "video", "live_history", "dir", "image" or a kind of document. */
  source: string
  type: Id
}
export interface StudyContent extends Pick<StudyItem, 'source' | 'title' | 'thumb'> {
  /** The addresses of its films, pictures or document. */
  source_value: string[]
}

export interface Company {
  id: Id
  thumb: string
  name: string
  intro: string
}
/** Materials, posters, videos, study files. */
export type CompanyTab = 1 | 2 | 3 | 4

export interface CompanyItem {
  id: Id
  name: string
  thumb: string
  need_passwd?: number
  created_at: string
}
export interface VideoCategory {
  id: Id
  name: string
  image: string
  created_at: string
}
export interface CompanyFile {
  /** The file's address. */
  detail: string
  name: string
  thumb: string
}

export interface PosterFile {
  id: Id
  name: string
  /** The picture's address. */
  value: string
}
export interface Poster extends PosterFile {
  created_at: string
  /** 1: saving it takes the download password. */
  need_passwd: number
  /** 1: the user may extract that password. */
  is_admin: number
}
export interface PosterPage extends PageOf<Poster> {
  detail_info: { name: string }
}
export interface DownloadPassword {
  name: string
  link: string
  passwd: string
  intro: string
}
