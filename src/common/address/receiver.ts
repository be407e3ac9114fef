/** Whom a parcel goes to, as `<ReceiverFields>` edits it. */
export interface Receiver {
  name: string
  phone: string
  /** The names of province, city and district. Empty where the address is one text. */
  addressName: string
  /** The street, or the whole address where it is one text. */
  addressDetail: string
  province: number | ''
  city: number | ''
  district: number | ''
}

export const emptyReceiver = (): Receiver => ({
  name: '',
  phone: '',
  addressName: '',
  addressDetail: '',
  province: '',
  city: '',
  district: '',
})
