import { onScopeDispose, reactive, shallowReactive, watch } from 'vue'
import { accepted, marked, request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { payOnPlatform } from '@/kit/device'
import { loading, modal, toast } from '@/kit/dialogs'
import { listen } from '@/kit/events'
import { holdLayers } from '@/kit/layers'
import { onHide, onShow, openPage, ownPage } from '@/kit/pages'
import { isAmount, toCents, yuan } from '.'
import { networkErrorText } from '@/kit/unanswered'
import { awaitNews, readNews } from '../data/current'
import { toastIfLost } from '../data/lost'
import { confirmResend } from '../data/resend'
import { mayBePaid, notePayment } from './unsettled'

declare module '@/kit/events' {
  interface Events {
    /** The host has told the energy balance and the energy income. */
    balancesRead: Record<'balance' | 'promotion', string | number>
  }
}

/**
 * What the payment sheet offers and preselects.
 * - online: WeChat Pay and Alipay
 * - balance: the energy balance too
 * - types: what `payTypes` names, preselecting a balance that covers the amount
 * - typesFirst: the same, preselecting the preset
 */
export type SheetVariant = 'online' | 'balance' | 'types' | 'typesFirst'
export type Choice = 'balance' | 'promotion' | 'wxpay' | 'alipay'
/** "zero": nothing to pay; "house": goods from the buyer's own warehouse. */
export type PayType = Choice | 'zero' | 'house'
type Platform = 'wxpay' | 'alipay'
export const byPlatform = (type: PayType | undefined): type is Platform => type === 'wxpay' || type === 'alipay'

/**
 * - paid
 * - failed: the provider reported a failure or a cancellation
 * - refused: by the host, whose message has been shown
 * - closed: the user closed the sheet or the keypad
 * - later: nothing was sent; the user first needs a pay password, a top-up or a network
 * - impossible: the host allows no way to pay, and the user has been told
 * - noOrder: WeChat Pay or Alipay didn't open, since its order string never came. Nothing was paid, and the user has
 *   been told of the network
 * - lost: no answer came, so the money may have moved. The user has been told, and has seen the `proof`
 */
export type PayEnd = 'paid' | 'failed' | 'refused' | 'closed' | 'later' | 'impossible' | 'noOrder' | 'lost'

export interface Outcome {
  end: PayEnd
  type?: PayType
}

/** What tells whether a payment went through although its answer was lost. */
interface Proof {
  /** As the user knows it. Left out: the page that `show` opens says by itself that the result is still open. */
  name?: string
  /** What the user is told, where naming the proof isn't enough. */
  notice?: string
  /** Opens it, or reads it again where the page shows it. */
  show?: (type: PayType) => unknown
}
/** For payments from a balance: its log. */
export const balanceLog: Proof = {
  name: '余额',
  show: type => openPage(type === 'promotion' ? 'pages/template/wallet/income' : 'pages/template/wallet/balance'),
}
export const lostPaymentText = (proof = '余额') => `没有收到支付结果，可能已经成功，请以${proof}为准`

/** The ids of the pages on which a payment runs. Whatever would close one waits, or its user never learns the outcome. */
export const payingPages = shallowReactive(new Set<number>())

/** The current payment. Amounts are displayed as given. */
export interface Bill {
  money: string | number
  balance?: string | number
  promotion?: string | number
  /** The methods that the host allows, by its names. */
  payTypes?: string[]
  preset?: Choice | 'wechat' | ''
  /** Pays by this method at once, without the sheet. */
  by?: PayType
}

/** Names what is paid for, wherever it is paid: after a payment that may have gone through, another one asks first. */
type PaidFor =
  | {
      /** Such as "month card 12". */
      subject: string
      /**
       * It is bought once, but offered until the host knows that it is paid. So another payment also asks for three
       * minutes after WeChat Pay or Alipay, of which the host hears later than the app.
       */
      once?: boolean
    }
  | {
      /** The host takes one payment at most for each. Another try asks only after WeChat Pay or Alipay. */
      orders: string[]
    }

type PasswordName = '支付密码' | '提现密码'

/** The settings that differ between kinds of payment. */
export interface PaymentKind<Wechat extends string> {
  variant: SheetVariant
  /** WeChat Pay's name in `send`. Only `order/orderPay` uses "wxpay". */
  wechatAs?: Wechat
  /** Overrides what the keypad shows. `password` is the password's name in the "not set" prompt. */
  keypad?: (type: PayType) => { label?: string; amount?: string | number; password?: PasswordName }
  /** False: an amount of 0 is sent without the pay password. */
  zeroAsksPassword?: boolean
  /** The sheet stays open after the host has refused WeChat Pay or Alipay, for another choice. */
  keepsSheet?: boolean
  /** False: the keypad opens without asking whether the user has a pay password; the host refuses a missing one. */
  checksPassword?: boolean
  /** A refusal of what the keypad sent is a toast instead of the keypad's tip. */
  toastsRefusal?: boolean
  /** The question shown when the energy balance is too low. */
  shortOf?: string
  /** Opens the top-up. By default its page opens over this one. */
  topUp?: (shortfall: string) => unknown
  /** Left out: the log of the balance that pays. */
  proof?: Proof
  /**
   * The payment request. `money` is the amount that the user has seen. For WeChat Pay and Alipay, the reply's `data` is the
   * provider's order string.
   */
  send: (
    type: Exclude<PayType, 'wxpay'> | Wechat,
    password: string | undefined,
    money: string,
  ) => Promise<{ code: number; msg: string; data?: unknown }>
}

const namesOf = (paidFor: PaidFor) => ('orders' in paidFor ? paidFor.orders : [paidFor.subject])

const labels = { balance: '能量余额', promotion: '能量收益', zero: '零元支付', house: '云仓发货' }

/** The user known to have a pay password. Safe to cache, since it can be changed but not removed. */
let userWithPassword: string | number | undefined
/** Undefined if the check failed, which the user has been told. */
export async function hasPayPassword(): Promise<boolean | undefined> {
  const user = session.user?.id
  if (user !== undefined && user === userWithPassword) return true
  try {
    const data = await accepted(request('user_money/withdrawMoney', {}, { isReturn: 1 }))
    if (data.is_set_paypwd) userWithPassword = user
    return !!data.is_set_paypwd
  } catch (error) {
    toastIfLost(error)
  }
}

/** Tells a user without a pay password so, and offers the page that sets one. */
export async function offerPayPassword(name: PasswordName = '支付密码') {
  const content = `你还没有设置${name},是否去设置？`
  if (await modal({ title: '提示', content })) void openPage('pages/template/wallet/changePayPwd')
}

/**
 * The whole payment flow: sheet, pay password, request and provider. One payment runs at a time. An order is paid
 * through `useOrderPayment`.
 */
export function usePayment<Wechat extends 'wechat' | 'wxpay' = 'wechat'>({
  variant,
  wechatAs = 'wechat' as Wechat,
  keypad,
  zeroAsksPassword = true,
  keepsSheet = false,
  toastsRefusal = false,
  checksPassword = true,
  shortOf = '当前能量余额不足，是否前往充值？',
  topUp = num => openPage('pages/template/wallet/invest', { num }),
  proof = balanceLog,
  send,
}: PaymentKind<Wechat>) {
  /** The state that `PaymentLayer` renders. */
  const shown = reactive({
    variant,
    bill: { money: '' } as Bill,
    sheet: false,
    keypad: undefined as { label: string; amount: string | number } | undefined,
    tips: '',
    /** A step is running and takes no input. */
    busy: false,
    pay,
    answer,
  })
  const page = ownPage()!
  let running = false
  let gone = false
  let paidFor: PaidFor
  onScopeDispose(() => {
    gone = true
    payingPages.delete(page.id)
  })
  listen('set_paypwd', () => (shown.tips = ''))
  // A top-up may arrive while the sheet is open.
  listen('balancesRead', ({ balance, promotion }) => {
    if (shown.bill.balance !== undefined) shown.bill = { ...shown.bill, balance, promotion }
  })
  // Between the panels nothing may close the popup that the payment was started from.
  watch(
    () => shown.busy && !shown.sheet && !shown.keypad,
    (isCovered, _, onCleanup) => {
      if (!isCovered) return
      onCleanup(loading())
      onCleanup(holdLayers())
    },
    { flush: 'sync' },
  )

  /** Waits for input on the sheet or the keypad. Taps are ignored while nothing waits, so none can pay twice. */
  let waiting: { at: 'sheet' | 'keypad'; hear: (what?: string) => void } | undefined
  function next(at: 'sheet' | 'keypad') {
    shown.busy = false
    return new Promise<string | undefined>(hear => (waiting = { at, hear }))
  }
  /** Reports the user's choice or password; without `what`, the user closed the panel. */
  function answer(at: 'sheet' | 'keypad', what?: string) {
    if (waiting?.at !== at) return
    shown.busy = true
    waiting.hear(what)
    waiting = undefined
  }

  async function pay(bill: Bill & PaidFor): Promise<Outcome> {
    if (running) throw new Unanswered('dropped')
    if (!isAmount(bill.money)) throw new Unanswered('failed')
    running = true
    payingPages.add(page.id)
    shown.bill = paidFor = bill
    let outcome: Outcome
    try {
      if (mayBePaid(...namesOf(paidFor)) && !(await confirmResend('支付'))) {
        readNews()
        return { end: 'closed' }
      }
      shown.busy = true
      outcome = await (toCents(bill.money) > 0 && !bill.by ? choose(bill) : payAtOnce(bill.by ?? 'zero'))
    } finally {
      running = shown.busy = shown.sheet = false
      shown.keypad = undefined
      payingPages.delete(page.id)
      if (gone) await new Promise(() => {}) // the page has closed: never resume its caller
    }
    if (outcome.end === 'noOrder') toast(networkErrorText)
    if (outcome.end === 'lost') {
      // Not awaited, so that the user sees the proof behind it.
      const content = proof.notice ?? (proof.name && lostPaymentText(proof.name))
      if (content) void modal({ content, cancel: false, outlivesPage: true })
      await proof.show?.(outcome.type!)
    }
    return outcome
  }

  const payAtOnce = async (type: PayType): Promise<Outcome> => ({ type, end: (await payBy(type)) ?? 'later' })

  async function choose({ money, payTypes }: Bill): Promise<Outcome> {
    if (variant.startsWith('types') && !payTypes?.length) {
      await modal({ title: '提示', content: '暂无法支付', cancel: false })
      return { end: 'impossible' }
    }
    if (variant !== 'online') void hasPayPassword() // prefetched while the user chooses
    for (;;) {
      shown.sheet = true
      const choice = (await next('sheet')) as Choice | 'short' | undefined
      if (!choice) return { end: 'closed' }
      if (choice === 'short') {
        shown.sheet = false
        if (!(await modal({ content: shortOf, ok: '去充值' }))) return { end: 'closed' }
        const shortfall = toCents(money) - toCents(shown.bill.balance)
        if (shortfall <= 0) continue // a top-up has arrived meanwhile
        topUp(yuan(shortfall))
        return { end: 'later' }
      }
      const end = await payBy(choice)
      if (end && !(end === 'refused' && keepsSheet)) return { type: choice, end }
    }
  }

  /** Undefined: nothing was sent. */
  async function payBy(type: PayType): Promise<PayEnd | undefined> {
    if (byPlatform(type) || (type === 'zero' && !zeroAsksPassword)) return attempt(type)
    const { label = labels[type], amount = type === 'zero' ? '' : shown.bill.money, password } = keypad?.(type) ?? {}
    const known = !checksPassword || (await hasPayPassword())
    if (known === false) {
      shown.busy = false
      await offerPayPassword(password)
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

  async function attempt(type: PayType, password?: string) {
    const isOrder = 'orders' in paidFor
    const isLate = byPlatform(type)
    const send = () => sendAndPay(type, password)
    // The host refuses a second payment for an order by itself, as soon as it knows of the first.
    const note = isLate || !isOrder ? notePayment(namesOf(paidFor)) : undefined
    const end = await (note ? marked(note, send) : send())
    if (end !== 'paid' && end !== 'lost') {
      note?.clear()
      return end
    }
    // A user who has left the page doesn't know that it is paid.
    if (end === 'paid' && 'subject' in paidFor && !gone) note?.succeeded(isLate && !!paidFor.once)
    if (isLate) awaitNews()
    return end
  }

  async function sendAndPay(type: PayType, password?: string): Promise<PayEnd | undefined> {
    const unanswered = byPlatform(type) ? 'noOrder' : 'lost'
    try {
      const { code, msg, data } = await send(type === 'wxpay' ? wechatAs : type, password, String(shown.bill.money))
      if (code === 200) return byPlatform(type) ? await payAtProvider(type, data as string) : 'paid'
      if (typeof code !== 'number') return unanswered // JSON without a code is not the host's refusal
      if (password && !toastsRefusal) shown.tips = msg || '未知错误'
      else toast(msg)
      return 'refused'
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      return error.mayHaveActed ? unanswered : undefined
    }
  }

  // If the provider gives no result within three seconds of the user's return, the payment counts as "lost".
  let giveUp: (() => void) | undefined
  let giveUpTimer: ReturnType<typeof setTimeout> | undefined
  onShow(() => {
    if (giveUp) giveUpTimer = setTimeout(giveUp, 3000)
  })
  onHide(() => clearTimeout(giveUpTimer))
  async function payAtProvider(provider: Platform, order: string): Promise<PayEnd> {
    if (gone) return 'closed' // the window would open over the page that the user has gone back to
    const timeout = new Promise<PayEnd>(done => (giveUp = () => done('lost')))
    const result = payOnPlatform(provider, order)
      .then((end): PayEnd => (end === 'paid' ? 'paid' : 'failed'))
      .catch((): PayEnd => 'failed')
    return Promise.race([result, timeout]).finally(() => (giveUp = undefined))
  }

  return shown
}
/** What `usePayment` returns. */
export type Payment = ReturnType<typeof usePayment>
