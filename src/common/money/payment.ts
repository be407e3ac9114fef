import { onScopeDispose, reactive } from 'vue'
import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { payOnPlatform } from '@/kit/device'
import { modal, toast } from '@/kit/dialogs'
import { onHide, onShow, openPage } from '@/kit/pages'
import { toCents, yuan } from '.'

/**
 * What the payment sheet offers and proposes.
 * - online: WeChat Pay and Alipay
 * - balance: the energy balance too
 * - types: what `payTypes` names, and first the own money that covers the amount
 * - typesFirst: the same, and first the preset
 */
export type SheetVariant = 'online' | 'balance' | 'types' | 'typesFirst'
export type Choice = 'balance' | 'promotion' | 'wxpay' | 'alipay'
/** "zero": there is nothing to pay · "house": goods from one's own warehouse. */
export type PayType = Choice | 'zero' | 'house'
type Platform = 'wxpay' | 'alipay'
export const byPlatform = (type: PayType | undefined): type is Platform => type === 'wxpay' || type === 'alipay'

/**
 * - paid
 * - failed: the payment window came back without the money, given up or not
 * - refused: by the host, whose words the user has seen
 * - closed: the user turned away
 * - later: nothing was sent, since he first sets a pay password, tops up or finds a network
 * - impossible: the host allows no way to pay, and the user has been told
 * - lost: no answer came, and the money may have moved. Read again what was paid for, don't call it a failure
 */
export type PayEnd = 'paid' | 'failed' | 'refused' | 'closed' | 'later' | 'impossible' | 'lost'

export interface Outcome {
  end: PayEnd
  type?: PayType
}

/** What is paid now. Amounts are shown as they are given. */
export interface Bill {
  money: string | number
  balance?: string | number
  promotion?: string | number
  /** What the host allows, in its names. */
  payTypes?: string[]
  preset?: Choice | 'wechat' | ''
  /** Pays by this at once, without the sheet. */
  by?: PayType
}

/** What differs from one kind of payment to the next. */
export interface PaymentKind<Wechat extends string> {
  variant: SheetVariant
  /** What WeChat Pay is called in `send`: "wxpay" for `order/orderPay` alone. */
  wechatAs?: Wechat
  /** What the keypad shows, where it isn't the usual; `password` is how the password is called when there is none. */
  keypad?: (type: PayType) => { label?: string; amount?: string | number; password?: '支付密码' | '提现密码' }
  /** False: an amount of 0 goes out without the pay password. */
  zeroAsksPassword?: boolean
  /** Asked when the energy balance is short. */
  shortOf?: string
  /** Leads to the top-up; left out, its page opens over this one. */
  topUp?: (shortfall: string) => unknown
  /** The request that pays. `data` of its reply is the text for the payment window. */
  send: (
    type: Exclude<PayType, 'wxpay'> | Wechat,
    password?: string,
  ) => Promise<{ code: number; msg: string; data?: unknown }>
}

const labels = { balance: '能量余额', promotion: '能量收益', zero: '零元支付', house: '云仓发货' }

/** Who is known to have a pay password: it can be changed, but not taken away. */
let owner: string | number | undefined
/** Undefined: the host didn't say, and the user has been told. */
async function hasPayPassword(): Promise<boolean | undefined> {
  const user = session.user?.id
  if (user !== undefined && user === owner) return true
  try {
    const { code, msg, data } = await request('user_money/withdrawMoney', {}, { isReturn: 1 })
    if (code !== 200) return void toast(msg)
    if (data.is_set_paypwd) owner = user
    return !!data.is_set_paypwd
  } catch (error) {
    if (!(error instanceof Unanswered)) throw error
    if (error.why === 'failed') toast('网络异常，请检查网络')
  }
}

/** From the amount to the money: the sheet, the pay password, the request and the payment window. One payment at a time. */
export function usePayment<Wechat extends 'wechat' | 'wxpay' = 'wechat'>({
  variant,
  wechatAs = 'wechat' as Wechat,
  keypad,
  zeroAsksPassword = true,
  shortOf = '当前能量余额不足，是否前往充值？',
  topUp = num => openPage('pages/template/wallet/invest', { num }),
  send,
}: PaymentKind<Wechat>) {
  /** What `PaymentLayer` draws. */
  const shown = reactive({
    variant,
    bill: { money: '' } as Bill,
    sheet: false,
    keypad: undefined as { label: string; amount: string | number } | undefined,
    tips: '',
    /** Something is under way that the user can't change. */
    busy: false,
    pay,
    answer,
  })
  let running = false
  let gone = false
  onScopeDispose(() => (gone = true))

  /** Waits for what the user does on the sheet or the keypad. While nothing waits, taps do nothing: so none pays twice. */
  let waiting: { at: 'sheet' | 'keypad'; hear: (what?: string) => void } | undefined
  function next(at: 'sheet' | 'keypad') {
    shown.busy = false
    return new Promise<string | undefined>(hear => (waiting = { at, hear }))
  }
  /** He chose, typed or, without a word, turned away. */
  function answer(at: 'sheet' | 'keypad', what?: string) {
    if (waiting?.at !== at) return
    shown.busy = true
    waiting.hear(what)
    waiting = undefined
  }

  async function pay(bill: Bill): Promise<Outcome> {
    if (running) throw new Unanswered('dropped')
    running = shown.busy = true
    shown.bill = bill
    try {
      return await (toCents(bill.money) > 0 && !bill.by ? choose(bill) : payAtOnce(bill.by ?? 'zero'))
    } finally {
      running = shown.busy = shown.sheet = false
      shown.keypad = undefined
      if (gone) await new Promise(() => {}) // who has left the page isn't led on from it
    }
  }

  const payAtOnce = async (type: PayType): Promise<Outcome> => ({ type, end: (await payBy(type)) ?? 'later' })

  async function choose({ money, balance, payTypes }: Bill): Promise<Outcome> {
    if (variant.startsWith('types') && !payTypes?.length) {
      await modal({ title: '提示', content: '暂无法支付', cancel: false })
      return { end: 'impossible' }
    }
    if (variant !== 'online') void hasPayPassword() // so that it is known by the time he has chosen
    for (;;) {
      shown.sheet = true
      const choice = (await next('sheet')) as Choice | 'short' | undefined
      if (!choice) return { end: 'closed' }
      if (choice === 'short') {
        shown.sheet = false
        if (!(await modal({ content: shortOf, ok: '去充值' }))) return { end: 'closed' }
        topUp(yuan(toCents(money) - toCents(balance)))
        return { end: 'later' }
      }
      const end = await payBy(choice)
      if (end) return { end, type: choice }
    }
  }

  /** Undefined: nothing was sent. */
  async function payBy(type: PayType): Promise<PayEnd | undefined> {
    if (byPlatform(type) || (type === 'zero' && !zeroAsksPassword)) return attempt(type)
    const { label = labels[type], amount = type === 'zero' ? '' : shown.bill.money, password } = keypad?.(type) ?? {}
    const known = await hasPayPassword()
    if (known === false) {
      shown.busy = false
      const content = `你还没有设置${password ?? '支付密码'},是否去设置？`
      if (await modal({ title: '提示', content })) void openPage('pages/template/wallet/changePayPwd')
    }
    if (!known) return undefined
    shown.sheet = false
    shown.tips = ''
    shown.keypad = { label, amount }
    for (;;) {
      const digits = await next('keypad')
      if (!digits) return 'closed'
      shown.tips = ''
      const end = await attempt(type, digits)
      if (end && end !== 'refused') return end
    }
  }

  async function attempt(type: PayType, password?: string): Promise<PayEnd | undefined> {
    try {
      const { code, msg, data } = await send(type === 'wxpay' ? wechatAs : type, password)
      if (code === 200) return byPlatform(type) ? await atWindow(type, data as string) : 'paid'
      if (typeof code !== 'number') return 'lost' // JSON without a code is not the host's refusal
      if (password) shown.tips = msg || '未知错误'
      else toast(msg)
      return 'refused'
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      return error.mayHaveActed ? 'lost' : undefined
    }
  }

  // Who comes back from the payment window brings an answer, or after three seconds none.
  let giveUp: (() => void) | undefined
  let patience: ReturnType<typeof setTimeout> | undefined
  onShow(() => {
    if (giveUp) patience = setTimeout(giveUp, 3000)
  })
  onHide(() => clearTimeout(patience))
  function atWindow(provider: Platform, order: string): Promise<PayEnd> {
    const silence = new Promise<PayEnd>(done => (giveUp = () => done('lost')))
    const word = payOnPlatform(provider, order)
      .then((end): PayEnd => (end === 'paid' ? 'paid' : 'failed'))
      .catch((): PayEnd => 'failed')
    return Promise.race([word, silence]).finally(() => (giveUp = undefined))
  }

  return shown
}
/** What `usePayment` returns. */
export type Payment = ReturnType<typeof usePayment>
