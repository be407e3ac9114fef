/** The sandbox's own object store takes files that are signed with these. They open nothing else. */
export const storeKeys = { VITE_STORE_KEY: 'sandbox', VITE_STORE_SECRET: 'of the sandbox' }
