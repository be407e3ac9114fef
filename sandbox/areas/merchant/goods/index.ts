import { editorActions } from './editor'
import { freightActions } from './freight'
import { listActions } from './list'
import { choiceActions } from './storeEditor/choices'
import { onlineSaveActions } from './storeEditor/online'
import { serviceActions } from './storeEditor/services'
import { storeListActions } from './storeList'
import { specActions } from './storeSkus/actions'

export const shopGoodsActions = {
  ...choiceActions,
  ...editorActions,
  ...freightActions,
  ...listActions,
  ...onlineSaveActions,
  ...serviceActions,
  ...specActions,
  ...storeListActions,
}
