import { expect, test } from 'vitest'
import { readLine, readLinkMedia, readSignal } from '@/areas/live/room/protocol'
import type { Message } from '@/common/im'
import { settings } from '@/config/settings'

const [anchor, viewer, stranger, system] = ['users_4', 'users_1', 'users_9', 'administrator']
const atViewer = { role: 'viewer', anchor, own: viewer } as const
const atConsole = { role: 'anchor', anchor, own: anchor } as const

const message = (from: string, data: string, description = '', extension: object | string = '', to = viewer) =>
  ({
    type: 'TIMCustomElem',
    from,
    to,
    payload: { data, description, extension: typeof extension === 'string' ? extension : JSON.stringify(extension) },
  }) as Message
const obeyed = (read: (from: string) => unknown) => [anchor, system, stranger].filter(read)

test.each([
  ['stop', 'stop', [anchor, system]],
  ['state', 'pause', [anchor, system]],
  ['liveStatus', '1', [anchor, system]],
  ['count', '{"totalCount":1,"onlineCount":1}', [anchor, system]],
  ['likeCount', '0', [anchor, system]],
  ['goods', 'goods', [anchor, system]],
  ['sign', '3', [anchor, system]],
  ['startLm', 'https://cdn.example/a.flv', [anchor, system]],
  ['closeLm', 'users_2', [anchor, system]],
  ['liveNotice', '{"isNotice":1}', [anchor]],
  ['text', '你好', [anchor, system, stranger]],
  ['live_reabag', 'live_reabag', [anchor, system, stranger]],
  ['startLm', 'javascript:alert(1)', []],
  ['count', '{broken', []],
  ['gift', 'null', []],
  ['likeCount', 'many', []],
  ['constructor', '', []],
])('the line %s (%s) counts only from %j', (kind, value, senders) => {
  expect(obeyed(from => readLine(message(from, kind, value), atViewer))).toEqual(senders)
})

test.each([
  ['outroom', atViewer, [anchor, system]],
  ['inviteLm', atViewer, [anchor]],
  ['inviteLm', { ...atViewer, own: anchor }, []],
  ['inviteLm', atConsole, [system, stranger]],
  ['closeLive', atConsole, [anchor]],
])('the signal %s at %j counts only from %j', (kind, parties, senders) => {
  expect(obeyed(from => readSignal(message(from, kind, '', { flag: 1 }, parties.own), parties))).toEqual(senders)
})

test('a sender is who the account says, whatever was written', () => {
  const read = (kind: string, value: string, extension = {}) =>
    readLine({ ...message(stranger, kind, value, extension), nick: '路人', avatar: 'a.png' }, atViewer)
  expect(read('text', '你好', { uid: 'robot' })?.sender.userId).toBe('9')
  const forged = JSON.stringify({ giftName: '送出玫瑰', nickname: '阿岚', avatar: 'https://b', userId: 4, count: 1 })
  const avatar = `${settings.files}a.png`
  expect(read('gift', forged)?.value).toMatchObject({ nickname: '路人', avatar, account: stranger })
})

test.each([
  ['https://cdn.example/rose.png', 'https://cdn.example/rose.png'],
  ['gift/rose.png', `${settings.files}gift/rose.png`],
  ['data:image/svg+xml,https://cdn.example', ''],
  ['', ''],
])('the gift picture "%s" loads from "%s", and a count that is no number adds nothing', (giftImage, address) => {
  const gift = JSON.stringify({ giftName: '送出玫瑰', giftImage, count: 'lots' })
  const value = { giftImage: address, count: 0 }
  expect(readLine(message(stranger, 'gift', gift), atViewer)?.value).toMatchObject(value)
})

test('a line and a gift count are no longer than this app could send', () => {
  expect(readLine(message(stranger, 'text', '长'.repeat(2000)), atViewer)?.value).toHaveLength(140)
  const gift = JSON.stringify({ giftName: '送出玫瑰', count: 1e21 })
  expect(readLine(message(stranger, 'gift', gift), atViewer)?.value).toMatchObject({ count: 999_999 })
})

test('only the field "lianmai" describes a link-mic', () => {
  const value = '{"myVideo":"inviteVoice"}'
  expect(readLinkMedia([{ key: 'theme', value }])).toBeUndefined()
  expect(readLinkMedia([{ key: 'lianmai', value }])).toEqual({ myVideo: 'inviteVoice', youVideo: 'inviteVideo' })
})
