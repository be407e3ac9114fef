/*
 * Loads the member centre's record and reads the state of the won gift from it, so that the pages
 * which draw and claim the gift judge it by the same rules.
 */
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { listOf, recordWith } from '@/kit/shape'
import type { MemberHome } from './api'

const shape = recordWith({ head: recordWith(), gift_arr: listOf(recordWith()), open_conf: recordWith() })

/** The member centre's record. */
export const useMemberHome = ({ immediate = true } = {}) =>
  useRecord(() => request('vip/home'), { immediate, silent: true, shape })
export type MemberHomeRecord = ReturnType<typeof useMemberHome>

/** The host also sends an empty record for "none". */
export const wonGiftOf = (home: MemberHome | undefined) => (home?.win_gift?.title ? home.win_gift : undefined)

const giftStates: Record<number, 'claimable' | 'claimed'> = { 1: 'claimable', 2: 'claimed' }
/**
 * A missing home, gift or status reads as 0. That has no entry, so the result is undefined, as for
 * any status but 1 and 2.
 */
export const giftStateOf = (home: MemberHome | undefined) => giftStates[home?.win_gift?.status ?? 0]
