import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { isTextOrNumber, recordWith } from '@/kit/shape'
import { openRules } from '../rules'

/** The card's name and price, and how many the user holds. */
export const useCardHome = ({ immediate = true } = {}) =>
  useRecord(() => request('vip_card/home'), {
    immediate,
    shape: recordWith({ vip_card_info: recordWith({ price: isTextOrNumber }) }),
  })

export const openCardRules = () => openRules('common/rule/vipCard.html')

/** 12345 → "1万" */
export const claimCount = (count: number) => (count > 9999 ? `${Math.floor(count / 10000)}万` : String(count))
