import type { GoodsStatus } from '../api'
import type { ShelfGoods } from './kinds'

export interface MenuItem {
  text: string
  icon: string
  action: 'turnInventory' | 'editFreight' | 'edit' | 'updateDraftBox' | 'newproduct' | 'cancelproduct' | 'removeShop'
  /** Where "updateDraftBox" moves the goods. */
  status?: GoodsStatus
  /** The statuses whose tabs show it; left out: all. */
  tabs?: GoodsStatus[]
  /** Left out: every row has it. */
  fits?: (goods: ShelfGoods, isOnline: boolean) => boolean
  /** Asked first. A store changes a state without asking. */
  question?: string
  /** Shown instead of acting while the goods is being given away. */
  lockMessage?: string
}

// prettier-ignore
const items: MenuItem[] = [
  { text: '修改数量', icon: 'i-ri-stack-line', action: 'turnInventory', tabs: [4, 2], fits: (_, isOnline) => !isOnline },
  { text: '改库存', icon: 'i-ri-stack-line', action: 'turnInventory', tabs: [4, 2], fits: (_, isOnline) => isOnline },
  { text: '改运费', icon: 'i-ri-truck-line', action: 'editFreight', tabs: [4, 2], fits: (_, isOnline) => isOnline },
  { text: '编辑', icon: 'i-ri-edit-line', action: 'edit', lockMessage: '免费领中的商品不能进行编辑' },
  { text: '草稿箱', icon: 'i-ri-draft-line', action: 'updateDraftBox', status: 5, tabs: [4, 2, 6], question: '是否存入草稿箱', lockMessage: '免费领中的商品不能进行草稿箱操作' },
  { text: '售馨', icon: 'i-ri-inbox-line', action: 'updateDraftBox', status: 6, tabs: [4, 2], question: '当前商品是否已售罄' },
  { text: '下架', icon: 'i-ri-download-line', action: 'updateDraftBox', status: 2, tabs: [4], question: '确定下架吗', lockMessage: '免费领中的商品不能下架' },
  { text: '上架', icon: 'i-ri-upload-line', action: 'updateDraftBox', status: 4, tabs: [2], question: '确定上架吗' },
  { text: '设为新品', icon: 'i-ri-star-line', action: 'newproduct', tabs: [4], fits: ({ isNew }) => isNew === false, question: '是否设为新品' },
  { text: '取消新品', icon: 'i-ri-star-off-line', action: 'cancelproduct', tabs: [4], fits: ({ isNew }) => isNew === true, question: '是否取消新品' },
  { text: '删除', icon: 'i-ri-delete-bin-line', action: 'removeShop', question: '确定删除吗', lockMessage: '免费领中的商品不能删除' },
]

export const menuOf = (goods: ShelfGoods, status: GoodsStatus, isOnline: boolean) =>
  items.filter(({ tabs, fits }) => (tabs?.includes(status) ?? true) && (fits?.(goods, isOnline) ?? true))
