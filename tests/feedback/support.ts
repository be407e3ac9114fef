/** The texts of the loading masks that are up. */
export const masks = async () => (await import('@/kit/dialogs')).shown.loadings.map(mask => mask.text)
