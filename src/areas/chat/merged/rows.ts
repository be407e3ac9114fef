import { asText, asFields, asList, asNumber } from '@/common/data/parse'
import { formatDateTime, timeStampToIsToday } from '@/common/imTools'
import { readContent } from '../messages/content'

/** The rows of a merged record. `content` is undefined for a kind that this app doesn't know. */
export const readMergedRows = (stored: unknown) =>
  asList(stored)
    .map(asFields)
    .map((message, at) => {
      const time = asNumber(message.time) * 1000
      return {
        id: String(at),
        nick: asText(message.nick),
        avatar: asText(message.avatar),
        time: time ? formatDateTime(time, timeStampToIsToday(time) ? 'H:i:s' : 'str') : '',
        content: readContent(message),
      }
    })
