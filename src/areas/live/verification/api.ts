export interface Identity {
  name: string
  idcard: string
}

declare module '@/config/request' {
  interface Api {
    /** Step 2 takes name and number; step 3 takes the face, in Base64, and completes the verification. */
    'live_new/auth': { send: { step: 2 | 3; id_card_name?: string; id_card_number?: string; id_card_image?: string } }
    /** Appeals against a ban. */
    'live/applyNormal': { send: { content: string } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/Live/AuthenticationSussess': { data: Identity }
  }
}
