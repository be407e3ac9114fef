import { editorActions } from './editor'
import { freightActions } from './freight'
import { listActions } from './list'
import { storeListActions } from './storeList'

export const shopGoodsActions = {
  ...editorActions,
  ...freightActions,
  ...listActions,
  ...storeListActions,
}
