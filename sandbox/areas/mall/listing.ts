import type { GoodsStatus, Parameter } from '@/areas/merchant/goods/api'

/** What the merchant's back office keeps of a goods or a service, beside what is sold. */
export interface Listing {
  /** Buyers find status 4 alone. "erased": deleted from the bin too; the row stays for what refers to it. */
  status: GoodsStatus | 'erased'
  /** Why the review refused it. */
  reviewRemark: string
  createdAt: number
  /** When it was last put on sale. */
  listedAt: number
  /** HTML, as the merchant wrote it. */
  description: string
  parameters: Parameter[]
  /** 1: returns within seven days; 2: shipped within 48 hours; 3: genuine. */
  protections: number[]
  /** The id of its freight template; 0: it isn't shipped. */
  template: number
  /** The name of the delivery method. */
  delivery: string
  keywords: string
  isNew: boolean
  isOnShopHome: boolean
  showsVirtualSales: boolean
  /** Its state in the free giveaway. With 1 or 2 it can't be edited, taken off the shelf or deleted. */
  giveaway?: number
}

/** A listing that is on sale, unless `given` says otherwise. */
export const listing = (given: Partial<Listing> = {}): Listing => ({
  status: 4,
  reviewRemark: '',
  createdAt: Date.now(),
  listedAt: Date.now(),
  description: '',
  parameters: [],
  protections: [],
  template: 0,
  delivery: '快递',
  keywords: '',
  isNew: false,
  isOnShopHome: true,
  showsVirtualSales: true,
  ...given,
})

export const isOnSale = ({ status }: Listing) => status === 4

/** Seeded descriptions name their pictures without the host. */
export const descriptionOf = ({ description }: Listing, origin: string) =>
  description.replaceAll('src="/files/', `src="${origin}/files/`)
