/*
 * Keeps group relay lists, where members add, change or delete lines in turn. Each send stores a
 * whole new record instead of changing the old one, so older cards keep their content. The records
 * of one list share a sourceId, and the last one added is its current state. New sends are merged
 * into that state, and the detail answer shows it beside the card that was opened.
 */
import type { RelayEntry, RelayHeader } from '@/areas/chat/relays/api'
import type { Context } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { accountOf } from '../../../services/chat'
import { custom } from '../../../services/chat/elements'
import { authorOf, visitGroup } from '../groups/records'

type Line = Pick<RelayEntry, 'content' | 'uid'>

/** A relay list after one send. The first record of a list is its own source. */
interface Relay {
  id: number
  sourceId: number
  starterId: number
  header: RelayHeader
  lines: Line[]
}

// Relay lists share `chat_msg/detail` with merged records, so their ids start far above those.
export const walnutRelayId = 900_001
/**
 * The record after this one takes the next id, so a further fixed list must not use 900003.
 */
export const runRelayId = 900_002

export const relays = table<Relay>('relay lists', () => {
  const lines = (...pairs: [number, string][]) => pairs.map(([uid, content]) => ({ uid, content }))
  const run = {
    sourceId: runRelayId,
    starterId: 1,
    header: { title: '#接龙 周六环海 10 公里', intro: '六点半才村码头出发', example: '名字 配速' },
  }
  return [
    {
      id: walnutRelayId,
      sourceId: walnutRelayId,
      starterId: 5,
      header: { title: '团购漾濞核桃', intro: '周五前截止', example: '名字 斤数' },
      lines: lines([4, '阿岚 2斤'], [2, '小鹿 1斤'], [5, '陈掌柜 5斤']),
    },
    { ...run, id: runRelayId, lines: lines([1, '木兮 6分']) },
    {
      ...run,
      id: runRelayId + 1,
      lines: lines([1, '木兮 6分'], [3, '小满 5分半'], [2, '小鹿 5分'], [1401, '苏念 7分']),
    },
  ]
})

/**
 * Relies on the table keeping its rows in the order of adding. The id may come as text, hence the
 * conversion.
 */
const latestOf = (sourceId: number | string) => relays.all.findLast(relay => relay.sourceId === Number(sourceId))
/**
 * The header travels on the first entry alone, so a list without lines yields no header here.
 */
const entriesOf = ({ header, lines }: Relay): RelayEntry[] =>
  lines.map((line, at) => ({ type: 'text', ...line, ...(at === 0 && header) }))

/** Marks name positions in the latest list, and only a line's writer may change it. A text that is there already is dropped. */
function merge(lines: Line[], sent: RelayEntry[], uid: number): Line[] {
  // A copy, because the former record must keep its lines.
  const merged: (Line | undefined)[] = [...lines]
  for (const { content, del_index, edit_index } of sent) {
    // A position marks a change or a deletion, and deletion wins if both are given. Without one
    // the entry is a new line.
    const position = del_index ?? edit_index
    if (position === undefined) merged.push({ content, uid })
    else if (lines[position]?.uid !== uid) refuse('接龙已更新，请重新打开')
    else merged[position] = del_index === undefined ? { content, uid } : undefined
  }
  // Deleted lines stay as gaps until here, so that later positions in the same send still fit. If
  // the second of two lines is deleted and another added, the gap at 1 goes and two lines remain.
  const kept = merged.filter(line => !!line)
  return kept.filter((line, at) => kept.findIndex(({ content }) => content === line.content) === at)
}

export function addRelay(gid: string, sent: RelayEntry[], sourceId: string | undefined, context: Context) {
  // Comes first, so that a refused visit stores nothing.
  visitGroup(gid, context, 'member')
  const { id: uid } = context.user
  // Builds on the newest record, even if the source id came from an older card. Without a source
  // id a new list starts.
  let former = sourceId ? (latestOf(sourceId) ?? refuse('接龙不存在')) : undefined
  if (!former) {
    // A new list takes its title, intro and example from the first entry sent.
    const { title = '', intro = '', example = '' } = sent[0] ?? refuse('内容不能为空')
    former = { id: 0, sourceId: 0, starterId: uid, header: { title, intro, example }, lines: [] }
  }
  // The undefined id replaces the one copied from the former record, so the table gives a new one.
  const relay = relays.add({ ...former, id: undefined, lines: merge(former.lines, sent, uid) })
  // A new list has source 0 until its id is known, and then becomes its own source. Later records
  // keep the source they copied.
  relay.sourceId ||= relay.id
  return { chat_msg_id: relay.id, chat_msg: { content: entriesOf(relay) } }
}

/** Whichever card was tapped, the list is the latest. */
export function relayDetail(relay: Relay, { test }: Context) {
  // The given relay carries this source itself, so there is a match. Opening card 900002 gives its
  // one line as content, and the four lines of 900003 as last_relay with a user_count of 4.
  const latest = latestOf(relay.sourceId)!
  return {
    title: relay.header.title,
    content: entriesOf(relay),
    source_id: relay.sourceId,
    relay_data: {
      last_relay: { content: entriesOf(latest) },
      relay_user: authorOf(accountOf({ id: relay.starterId }, test)),
      user_count: new Set(latest.lines.map(({ uid }) => uid)).size,
    },
  }
}

/**
 * The id must belong to a stored relay. The card shows the lines of that record, not the latest
 * ones.
 */
export function relayCard(id: number) {
  const relay = relays.get(id)!
  return custom('long', id, { id, ...relay.header, list: entriesOf(relay) })
}
