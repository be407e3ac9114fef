import type { CommentFilter, OnlineComment, StoreComment } from '@/areas/merchant/comments/api'
import { Envelope, type BusinessHandlers, type Context, type Texts } from '../../../core/handlers'
import { people, picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { services } from '../../local/services'
import { evaluations, type EvaluationRow } from '../../mall/evaluations'
import { goods } from '../../mall/goods'
import { countedPage } from '../paging'
import { ownShop, shopsOf } from '../shops'

/** For a report, code 0 means that it was accepted. */
const REFUSED = 400

/** A paid bill can be commented on too, but is neither. */
const subjectOf = (row: EvaluationRow) => goods.get(row.goods) ?? services.get(row.goods)

function commentsOf(user: Person, { shop_id }: Texts<CommentFilter>) {
  const { id, type } = ownShop(user, shop_id)
  const sold = new Set((type === 1 ? goods : services).filter(one => one.shop === id).map(one => one.id))
  return evaluations.filter(row => sold.has(row.goods)).toSorted((a, b) => b.at - a.at)
}

function ownComment(user: Person, id: string) {
  const row = evaluations.get(id)
  return row && shopsOf(user).some(shop => shop.id === subjectOf(row)?.shop) ? row : refuse('评论不存在', REFUSED)
}

const online = (row: EvaluationRow, origin: string) =>
  ({
    id: row.id,
    user: { nickname: people.get(row.user)!.nickname },
    goods: { g_title: subjectOf(row)!.title },
    goods_star: row.star,
    content: row.text,
    evaluate_images: row.pictures.map(path => picture(path, origin)).join(),
    reply: row.reply,
  }) satisfies OnlineComment

function store(row: EvaluationRow, origin: string): StoreComment {
  const comment = online(row, origin)
  return {
    sge_id: comment.id,
    user: comment.user,
    sge_goods_name: comment.goods.g_title,
    sge_goods_star: comment.goods_star,
    sge_content: comment.content,
    sge_evaluate_images: comment.evaluate_images,
    sge_reply: comment.reply,
  }
}

function reply({ id, reply: text }: { id: string; reply: string }, { user }: Context) {
  const row = ownComment(user, id)
  row.reply = text.trim() || refuse('请输入回复内容')
  return new Envelope<{}>(null, { msg: '回复成功' })
}

function report({ id }: { id: string }, { user }: Context) {
  const row = ownComment(user, id)
  if (row.isReported) refuse('该评论已举报，请等待客服评定', REFUSED)
  row.isReported = true
  return new Envelope<{}>(null, { msg: '举报成功' })
}

export const shopCommentActions = {
  'comments/commentsList': (sent, { user, origin }) =>
    countedPage(commentsOf(user, sent), sent.page, row => online(row, origin)),
  'comments/commentsDetails': ({ id }, { user, origin }) => [online(ownComment(user, id), origin)],
  'comments/businessReply': reply,
  'comments/businessReport': report,

  'store_comments/commentsList': (sent, { user, origin }) =>
    countedPage(commentsOf(user, sent), sent.page, row => store(row, origin)),
  'store_comments/commentsDetails': ({ id }, { user, origin }) => [store(ownComment(user, id), origin)],
  'store_comments/businessReply': reply,
  'store_comments/businessReport': report,
} satisfies Partial<BusinessHandlers>
