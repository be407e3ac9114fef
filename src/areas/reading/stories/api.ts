/*
 * Types the host's story calls, the pages that show stories and submissions, and the data they
 * exchange. The calls and pages are merged into the interfaces of the request and page modules, so
 * that a path determines what must be sent and what comes back. There is no runtime code.
 */
import type { Id, PageOf } from '@/config/request'

/**
 * Adds to the module's own `Api` only because the import above makes this file a module too.
 */
declare module '@/config/request' {
  interface Api {
    'story/home': { reply: StoryHome }
    'story/index': { send: { page: number; cate_id: Id; keyword: string }; reply: PageOf<StoryRow> }
    'story/detail': { send: { id: Id }; reply: Story }
    /** Counts a share to WeChat. */
    'story/shareSubmit': { send: { id: Id } }
    'story/draftAdd': { send: SubmissionFields }
    'story/draftUpdate': { send: SubmissionFields & { id: Id } }
    'story/draftIndex': { send: { page: number }; reply: PageOf<SubmissionRow> }
    'story/draftDetail': { send: { id: Id }; reply: Submission }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/story/detailNvue': { query: { id: Id } }
    'pages/story/detail': { query: { id: Id } }
    /** `id`: the story; `cid`: the comment. */
    'pages/story/commentDetail': { query: { id: Id; cid: Id } }
    /** `id`: the submission. */
    'pages/story/storyEdit': { query: { id: Id } }
  }
}

export interface StoryHome {
  setting: { bg_image: string; intro: string }
  /**
   * A `key` is what `story/index` takes as `cate_id`.
   */
  cate_list: { key: Id; value: string }[]
}

interface StoryHead {
  id: Id
  title: string
  cover_image: string
  created_at: string
  like_count: number
}
export interface StoryRow extends StoryHead {
  area_name: string
  view_count: number
}
export interface Story extends StoryHead {
  /** HTML. */
  content: string
  comment_count: number
}

/* A submission is a story that the user has sent in. */

export interface SubmissionFields {
  content: string
  /** Full addresses. */
  images: string[]
  tel: string
}
export interface SubmissionRow {
  id: Id
  content: string
  created_at: string
  /** 2: refused. */
  status: number
}
/**
 * Carries no id: whoever sends it back with `story/draftUpdate` must take the id from the row or
 * the page's query.
 */
export interface Submission extends SubmissionFields, Pick<SubmissionRow, 'status'> {
  /** Why it was refused. */
  status_remark: string
}
