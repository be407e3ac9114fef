import { imgUrl } from '@/common/pictures/address'
import { contentShare } from '@/common/share/content'
import type { Id } from '@/config/request'

/** The `ts` of a link that is made now. */
export const linkTime = () => Math.floor(Date.now() / 1000)

/** Either the issuer who shares the contract, or the partner application that it belongs to. */
interface Origin {
  sid?: Id
  source?: 'partner' | ''
  aid?: string
}

/** A contract's share card. Other people's apps read `intro`: keep its keys, their order and their types. */
export const contractCard = ({ id, name }: { id: Id; name: string }, { sid = '', source = '', aid = '' }: Origin) =>
  contentShare({
    image: imgUrl('zozive_daz/static/share/hetong.png'),
    title: name,
    source: 'contract',
    intro: JSON.stringify({ sid, ts: linkTime(), source, aid, name: '', fid: '' }),
    id,
    aid,
  })
