/*
 * Runs the form of a new packet from typing to the posted card. `sendBag` checks the verdict,
 * copies the confirmed fields and starts the payment; the payment's `send` creates the packet on
 * the host and, on code 200, posts a card with the packet's id. The page closes only when the
 * payment ends as `paid`.
 */
import { computed, reactive, ref, type Ref } from 'vue'
import { getMoneyInfo } from '@/areas/wallet/moneyInfo'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { im } from '@/common/im'
import { userIdOf } from '@/common/im/accounts'
import { toCents } from '@/common/money'
import { balanceLog, usePayment } from '@/common/money/payment'
import { TXIM } from '@/common/tim'
import { request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { reportSendFailure } from '../conversation/send'
import type { ChatTarget } from '../messages/api'
import { makeMessage } from '../messages/make'
import type { MoneyType } from './api'
import { checkPacket, defaultGreeting } from './rules'

const can_pay_type = ['promotion', 'balance']

/** The form of a new packet, its payment, and the card that announces it. */
export function useNewPacket(target: ChatTarget, memberCount: Ref<number | undefined>) {
  const page = usePage()
  const isGroup = target.type === 'group'
  const Money = ref('')
  const count = ref('')
  const explain = ref('')
  // A packet for one person passes no group, and so counts as one share. While `memberCount` is
  // unknown the limit by members isn't applied, but the limits per share are: 1 yuan for 200
  // shares gives 100 cents, fewer than the count, and so a warning.
  const verdict = computed(() =>
    checkPacket(Money.value, isGroup ? { count: count.value, memberCount: memberCount.value } : undefined),
  )

  const funds = useRecord(getMoneyInfo, { silent: true })
  void TXIM.login()

  /** What the user has confirmed, whatever is typed into the fields behind the keypad. */
  let confirmed = { count: '', greeting: '' }

  // The two endpoints name the packet's number differently; both branches return it as `redId`,
  // which is undefined when the reply has no data.
  async function createPacket(money: string, money_type: MoneyType, pay_password: string) {
    const paid = { money_type, pay_password }
    if (isGroup) {
      const fields = {
        gid: target.account,
        total_amount: money,
        total_count: confirmed.count,
        message: confirmed.greeting,
      }
      // The amount comes from the payment, the count and greeting from `confirmed`. Reading the
      // fields here could send something the user never agreed to.
      const reply = await request('chat_group/redenvelopeSend', { ...fields, ...paid }, { movesMoney: true })
      return { ...reply, redId: reply.data?.id }
    }
    const fields = { to_user_id: userIdOf(target.account), money, intro: confirmed.greeting }
    const reply = await request('chat_gift/sendredbag', { ...fields, ...paid }, { movesMoney: true })
    return { ...reply, redId: reply.data?.redbag_id }
  }

  const payment = usePayment({
    variant: 'types',
    topUp: num => page.replace('pages/template/wallet/invest', { num }),
    // The packet's number is lost with the answer, so no card can lead to it.
    proof: { ...balanceLog, notice: '没有收到支付结果，红包未能送达对方。如已扣款，将在24小时后退款' },
    async send(type, password = '', money) {
      const reply = await createPacket(money, type === 'promotion' ? 3 : 1, password).finally(loading())
      // Here, because nothing after `pay()` runs once the user has left. Not awaited: a card that fails is still paid.
      if (reply.code === 200) {
        const card = makeMessage.redBag(target, reply.redId, confirmed.greeting)
        // The `catch` keeps a failed card apart from the payment: it is reported as a message that
        // wasn't sent, while `send` still returns the host's reply.
        im.sendMessage(card).catch(error => reportSendFailure(card, error))
      }
      return reply
    },
  })

  const { submit: sendBag } = useSubmit(async () => {
    if (verdict.value.problem) return toast(verdict.value.problem)
    // Must come before `pay()`, because `createPacket` reads `confirmed` during the payment.
    confirmed = { count: count.value, greeting: explain.value || defaultGreeting }
    const { balance, promotion } = funds.data ?? {}
    // The promotion funds are preselected only if they cover the whole amount: 50 against 20 yuan
    // is 5000 >= 2000 and selects them, 10 yuan selects nothing. Compared as texts, "9" would rank
    // above "10".
    const preset = toCents(promotion) >= toCents(Money.value) ? 'promotion' : ''
    const { end } = await payment.pay({
      money: Money.value,
      balance,
      promotion,
      payTypes: can_pay_type,
      preset,
      subject: `red packet for ${target.account}`,
    })
    // After any other end the form stays open with its fields.
    if (end === 'paid') await page.close()
  })

  return reactive({ Money, count, explain, verdict, payment, sendBag })
}
