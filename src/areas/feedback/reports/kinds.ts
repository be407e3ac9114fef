/*
 * Describes the two kinds of report as data, so that loading and sending a report, which are
 * handed a kind, need no branches on it. An entry carries its routes, texts and limits, and its
 * `store` turns the shared draft into the request that its own endpoint takes.
 */
import { pickPictures, type StoredPicture } from '@/common/pictures/upload'
import type { PictureOptions } from '@/common/pictures/field'
import { request, type Reply } from '@/config/request'
import type { Route } from '@/routes'

/** What the user has put into the form. */
export interface Draft {
  cid: string
  content: string
  imgList: StoredPicture[]
  /**
   * Empty when there is no video.
   */
  videoPath: string
  phone: string
}

interface ReportKind {
  controller: 'feedback' | 'inform'
  formRoute: Route
  repliesRoute: Route
  /** The page that has the mail icon. */
  mailOn: 'categories' | 'form'
  /** A refused `home` isn't toasted. */
  isHomeSilent: boolean
  placeholder: string
  maxLength: number
  hasCounter: boolean
  /**
   * A kind doesn't set `max`, so it must be supplied where the options are used.
   */
  pictures: Omit<PictureOptions, 'max'>
  hasVideoAndPhone: boolean
  /** The toast for an empty text. */
  emptyText: string
  store: (draft: Draft) => Promise<Reply<{}>>
  thanks: string
  /** How many pages close after the thanks. */
  pagesBack: number
  /** Stands before the user's own text in the list of answers. */
  contentLabel: string
}

/**
 * `satisfies` checks the entries against ReportKind but keeps their own types, from which `Kind`
 * is built. An entry added here joins `Kind` by itself.
 */
export const reportKinds = {
  feedback: {
    controller: 'feedback',
    formRoute: 'pages/feedback/feedback',
    repliesRoute: 'pages/feedback/message',
    mailOn: 'categories',
    isHomeSilent: false,
    placeholder: '请详细描述你的问题和意见(可附带链接)',
    maxLength: 100,
    hasCounter: false,
    pictures: { to: 'host', pick: () => pickPictures({ count: 1, compressed: true }) },
    hasVideoAndPhone: true,
    emptyText: '请输入反馈意见',
    // Without a video the list is empty, rather than holding one empty text.
    store: ({ cid, content, imgList, videoPath, phone }) =>
      request('feedback/store', {
        cate_id: cid,
        content,
        images: imgList.map(picture => picture.path),
        videos: videoPath ? [videoPath] : [],
        mobile: phone,
      }),
    thanks: '非常感谢，您反馈的问题我们将尽快审核和验证，并在15天内进行回复，回复内容可前往意见中心查看。',
    pagesBack: 1,
    contentLabel: '反馈内容：',
  },
  complaint: {
    controller: 'inform',
    formRoute: 'pages/feedback/complaint',
    repliesRoute: 'pages/feedback/complaintMsg',
    mailOn: 'form',
    isHomeSilent: true,
    placeholder: '请详细描述举报理由',
    maxLength: 140,
    hasCounter: true,
    pictures: { to: 'store' },
    hasVideoAndPhone: false,
    emptyText: '请输入投诉内容',
    // Sends each picture's `url` where a feedback sends its `path`, and leaves out the draft's
    // video and phone, which this endpoint doesn't take.
    store: ({ cid, content, imgList }) =>
      request('inform/store', { cate_id: cid, content, images: imgList.map(picture => picture.url) }),
    thanks: '非常感谢，您的投诉我们将尽快审核和验证，并在15天内进行回复。',
    pagesBack: 2,
    contentLabel: '投诉内容：',
  },
} satisfies Record<string, ReportKind>

export type Kind = (typeof reportKinds)[keyof typeof reportKinds]
