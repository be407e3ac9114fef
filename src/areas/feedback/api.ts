declare module '@/kit/pages' {
  interface PageInputs {
    /** `url`: a web address or a local path. Any `isShare` offers forwarding. */
    'pages/feedback/playVideo': { query: { url: string; isShare?: string } }
  }
}

export {}
