declare module '@/kit/pages' {
  interface PageInputs {
    /** Without a query it sends the stored `shareData`. Of several fields the first counts. */
    'pages/chat/mail/shareList': {
      query: {
        /** The local path of a picture to send. */
        poster?: string
        /** The local path of a video to send. */
        video?: string
        /** With one of these two the picker only reports its targets, through `forwardMessage`. */
        forwardCount?: number
        mergeName?: string
        /** `shareData` holds a merged record. */
        isMerge?: 1
      }
    }
  }
}

export {}
