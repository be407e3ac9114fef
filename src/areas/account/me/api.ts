declare module '@/config/request' {
  interface BusinessApi {
    /** Without an id: the merchant's last selected shop, if any. */
    'shop/home': { send: { shop_id?: string }; reply: { home_info?: object | null } }
    'shop/index': { reply: { online_list: object[]; offline_list: object[] } }
  }
}

export {}
