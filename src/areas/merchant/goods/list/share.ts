import { ref } from 'vue'
import { shareImgCutParams } from '@/common/pictures/address'
import { useOpening } from '@/common/data/submit'
import { beginShare, type ShareCard } from '@/common/share'
import { cardPathOf, getShareCode } from '@/common/share/code'
import { cardPicture, sendWechatCard } from '@/common/share/outside'
import { loading } from '@/kit/dialogs'
import type { ListedGoods } from './api'

/** The share sheet for a goods on sale. `onOpen` runs once the card is ready. */
export function useGoodsShare(onOpen: () => void) {
  const sharePopup = ref(false)
  let card: ShareCard

  const { submit: share } = useOpening(async ({ g_id, g_title, goods_details }: ListedGoods) => {
    const storeCard = beginShare()
    const { code, data } = await getShareCode({ key: g_id, source: 'mall_goods' }).finally(loading())
    if (code !== 200) return
    const image = shareImgCutParams(goods_details?.gd_main_figure ?? '')
    card = { image, title: g_title, source: 'mall', intro: '美好事物，都分享给您', id: g_id, codeNew: data.share_code }
    storeCard(card)
    onOpen()
    sharePopup.value = true
  })

  const sendCard = () =>
    sendWechatCard({
      title: card.title,
      image: cardPicture(card.image),
      path: cardPathOf(card.codeNew),
    })
  return { sharePopup, share, sendCard }
}
