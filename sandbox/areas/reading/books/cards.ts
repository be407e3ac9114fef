/*
 * Sells the two reading cards, takes the address for the printed book that comes with a year card,
 * and moves tips between users. A purchase checks ownership, then price and payment type. From
 * there it either opens a bill, with the card granted once that is paid, or charges the balance
 * and grants the card at once.
 */
import type { CardPayment } from '@/areas/reading/books/api'
import { isCount, isMobile, toCents } from '../../../core/fields'
import type { Handlers, Texts } from '../../../core/handlers'
import { changeBalance, openBill, whenPaid } from '../../../core/money'
import { checkPayPassword, people, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { day } from '../../../core/time'
import { comments } from '../comments/tables'
import { findBook } from './catalogue'
import { hasCard, monthCards, yearCardOf, yearCards } from './tables'

/** In cents. */
export const yearCardPrice = 19_900

/**
 * The keys are also the kinds of the bills, so the callback for a paid bill finds its card by the
 * same name.
 */
const cards = {
  monthCard: {
    name: '月读卡',
    isOwned: (user: Person, book: string) => hasCard(user, findBook(book)),
    grant: (user: number, book: string) => monthCards.add({ user, book: Number(book), until: Date.now() + 30 * day }),
  },
  yearCard: {
    name: '阅读年卡',
    isOwned: (user: Person) => !!yearCardOf(user),
    grant: (user: number) => yearCards.add({ id: user, until: Date.now() + 365 * day }),
  },
}
// Ownership is checked again on payment, because the same card may have been bought another way
// while the bill was open.
for (const [kind, { name, isOwned, grant }] of Object.entries(cards))
  whenPaid[kind] = (book, { user }) =>
    isOwned(people.get(user)!, book) ? refuse(`${name}重复支付`) : grant(user, book)

function sell(kind: keyof typeof cards, price: number, payment: Texts<CardPayment>, user: Person, book = '') {
  const { pay_amount, pay_type, pay_password } = payment
  // The client sends the price it showed. If that no longer matches, the purchase stops before any
  // money moves.
  if (toCents(pay_amount) !== price) refuse('价格已变化，请重新购买')
  // A book with price 0 accepts 'zero' alone, and a priced one doesn't accept it, so nobody gets a
  // paid card by naming the free type.
  const allowedTypes = price ? ['wechat', 'alipay', 'balance'] : ['zero']
  if (!allowedTypes.includes(pay_type)) refuse('支付方式有误')
  // Wallet payments end here with a bill and no card yet; the rest of the function is for the
  // balance and for free cards.
  if (pay_type === 'wechat' || pay_type === 'alipay')
    return openBill(user, price, kind, book, pay_type === 'alipay' ? 'alipay' : 'wxpay')
  checkPayPassword(user, pay_password)
  // The charge stands before the grant, so a charge that throws leaves no card behind. Free cards
  // skip it.
  if (price) changeBalance(user, 'balance', -price, `购买${cards[kind].name}`)
  cards[kind].grant(user.id, book)
  return null
}

export const cardActions = {
  'book/monthCardPay': (fields, { user }) => {
    const book = findBook(fields.book_id)
    if (hasCard(user, book)) refuse('您已可以阅读本书')
    return sell('monthCard', book.price, fields, user, fields.book_id)
  },
  'book/yearCardPay': (fields, { user }) => {
    if (yearCardOf(user)) refuse('您已开通年卡')
    return sell('yearCard', yearCardPrice, fields, user)
  },
  'book/postAddress': ({ book_id, receive_name, receive_tel, receive_area_ids, reveive_address }, { user }) => {
    const card = yearCardOf(user) ?? refuse('请先开通年卡')
    // The claim is kept on the card itself, so each year card gives one book.
    if (card.claim) refuse('您已领取过实体书籍')
    if (!isMobile(receive_tel)) refuse('联系电话格式不正确')
    const areas: number[] = JSON.parse(receive_area_ids)
    card.claim = { book: findBook(book_id).id, name: receive_name, phone: receive_tel, areas, street: reveive_address }
    return null
  },
  'book/giveChengdou': ({ type_key, type_val, amount, pay_password }, { user }) => {
    // The key names the kind of the comment, so 'section_comment' matches the kind 'section'. Both
    // it and the id must fit.
    const comment = comments.find(({ id, kind }) => id === Number(type_val) && `${kind}_comment` === type_key)
    const writer = people.get(comment?.user) ?? refuse('评论不存在')
    if (!isCount(amount)) refuse('打赏数量有误')
    if (writer === user) refuse('不能打赏自己')
    checkPayPassword(user, pay_password)
    // The amount is a count of whole yuan: 3 takes 300 cents from the giver and adds 300 to the
    // writer. The debit goes first, so if it throws, the writer gets nothing.
    changeBalance(user, 'balance', -100 * Number(amount), `打赏${writer.nickname}的评论`)
    changeBalance(writer, 'balance', 100 * Number(amount), `${user.nickname}打赏了你的评论`)
    return null
  },
} satisfies Partial<Handlers>
