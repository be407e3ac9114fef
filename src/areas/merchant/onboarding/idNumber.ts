/** The form of an identity card's number. Its check digit, and whether the month has that day, are for the host. */
export const isIdNumber = (text: string) =>
  /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/.test(text)
