/** Stands in for the emoji set, whose 104 MB of JSON every test file would otherwise parse. */
export const icons = { icons: new Proxy({}, { get: () => ({ body: '' }) }) }
