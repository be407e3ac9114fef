import type { Id } from '@/config/request'
import type { Stored } from '@/kit/storage'
import type { ShopId } from '../../api'
import type { GoodsDetails } from '../api'
import type { CategoryType, PictureMap, SaveStatus } from './api'
import type { Draft } from './draft'

export interface LoadedGoods {
  /** What the update names the goods by. */
  id: Id
  draft: Partial<Draft>
  /** The main picture and the carousel, as paths or addresses. */
  figure: string
  shopImg: string[]
  /** An online goods' whole record, for the SKU pages. */
  goodsInfo?: GoodsDetails
}

export interface Saving {
  shopId: ShopId
  /** Left out: a new goods. */
  id?: Id
  status: SaveStatus
  main: PictureMap
  carousel: PictureMap
}

/** What the editor does differently in an online shop and in a store. */
export interface EditorKind {
  categoryType: CategoryType
  /** Width ÷ height of every picture from the first tap on the add tile on. Before that they are square. */
  carouselShape: number
  hasDescription: boolean
  /** `data` is missing unless the host gave a record. */
  load: (id: Id) => Promise<{ code: number; msg: string; data?: LoadedGoods }>
  save: (draft: Draft, saving: Saving) => Promise<{ code: number; msg: string }>
  /** The storage keys that are of no use once the goods is saved. */
  spentKeys: (keyof Stored)[]
}
