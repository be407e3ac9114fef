export const ismobile = (text: string) => /^1\d{10}$/.test(text)
export const isEmail = (text: string) => /^[A-Za-z0-9]+([_.][A-Za-z0-9]+)*@([A-Za-z0-9-]+\.)+[A-Za-z]{2,6}$/.test(text)
export const accountType = (text: string) => (ismobile(text) ? 'mobile' : isEmail(text) ? 'email' : '')
