/*
 * Fills one private chat with samples of many message kinds, among them payloads that cannot be
 * parsed. `say` posts each sample and returns the kept message, which later steps quote, bundle or
 * mark as revoked. The calls therefore depend on their order, both for the times and for the
 * messages they refer back to.
 */
import { toStored } from '@/areas/chat/messages/stored'
import type { Element } from '@/common/im/types'
import { custom, file, photo, place, sticker, text, video, voice } from '../../../services/chat/elements'
import { befriend } from '../../../services/chat/friends'
import { chatOf, post } from '../../../services/chat/post'
import { daysAgo } from '../../../services/chat/seed'
import { messageFor } from '../../../services/chat/views'
import { bundles } from '../records'
import { shareCards } from './shareCards'

/** One conversation with every kind of message, and with what no app should have sent. */
export function seedEveryKind(user: string, friend: string) {
  const chat = chatOf(user, friend)
  // `say` adds 70 seconds before each post, so the order of calls is the order of times.
  let time = daysAgo(2, 3)
  const say = (from: string, element: Element, cloudCustomData = '') =>
    post(from, from === user ? friend : user, chat, { element, cloudCustomData, time: (time += 70), noUnread: true })
  // Quotes and bundles embed a message as `user` sees it, in its stored form, not the kept record
  // itself.
  const stored = (kept: ReturnType<typeof say>) => toStored(messageFor(user, kept))

  say(friend, custom('event', '我们已经是好友了，可以开始聊天了'))
  // Cut-off JSON, followed by a share whose data is no JSON at all.
  say(friend, custom('merge', '', '{"title":'))
  say(friend, custom('share', 'mall', 'not json'))
  say(friend, custom('share', 'cbean', { source: 'cbean', title: '代理商品', id: 1 }))
  say(friend, custom('dice', '6'))
  say(friend, text('最近看到的好东西，一起发给你'))
  for (const card of shareCards()) say(friend, custom('share', card.source, card))
  say(friend, custom('notice', '本周六的徒步改到早上八点集合，请互相转告。'))
  say(friend, custom('vote', 1, { id: 1, title: '下次聚餐吃什么' }))

  // Starts a second sitting a day later. The first one spans 26 messages, about half an hour, so
  // the two do not overlap.
  time = daysAgo(1, 5)
  const question = say(friend, text('周末去山里摘茶吗？听说雨前的最香[愉快]'))
  const answer = say(user, custom('quote', '去！几点出发', stored(question)))
  const view = say(friend, photo('snow-capped-mountain'))
  say(user, custom('quote', '这是在哪儿拍的', stored(view)))
  // The address travels in `cloudCustomData`, beside the name and coordinates in the element.
  say(friend, place('莫催茶室', 25.6671, 100.1452), JSON.stringify({ address: '大理市苍山圣应峰南麓' }))
  say(friend, file('采茶须知.txt', '穿长裤和防滑鞋，带帽子。\n只采一芽两叶。'))
  say(friend, text('发错了')).isRevoked = true
  say(user, text('我带相机和三角架')).isRevoked = true
  say(user, video('teapot'))
  say(friend, voice(6))
  say(user, sticker('smiling-cat-with-heart-eyes'))
  say(friend, sticker('sloth', 4))

  const title = '顾清和与山有木兮的聊天记录'
  const content = [question, answer, view].map(stored)
  // The bundle has to exist first, because the merge message below carries its id.
  const { id: mid } = bundles.add({ userId: 1402, receiveId: user, source: 'merge', title, content })
  const abstractList = ['顾清和：周末去山里摘茶吗？听说雨前的最香[愉快]', '山有木兮：去！几点出发', '顾清和：[图片]']
  say(friend, custom('merge', mid, { title, abstractList, compatibleText: '[聊天记录]', mid }))
  say(user, text('路线我看过了 https://example.com/trail 周六见[握手]'))
  befriend(user, friend)
}
