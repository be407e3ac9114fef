/** Keys for the sandbox's object store. They are valid nowhere else. */
export const storeKeys = { VITE_STORE_KEY: 'sandbox', VITE_STORE_SECRET: 'of the sandbox' }
