/*
 * Builds the panel card on which signatures of contracts without an issuer get their verdict. Both
 * actions go through `review`, as an issuer's do in the app, so a linked application moves along.
 * The signature then drops out of the rows, because it no longer waits.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { findContract } from './contracts'
import { review } from './review'
import { isWaiting, signatures } from './signatures'

/** The platform's own contracts. An issuer reviews his in the app. */
export const signaturesCard: PanelCard = {
  title: 'Contract signatures',
  // Worked out on each call, with the signatures stored last on top.
  rows: () =>
    signatures
      .filter(signature => isWaiting(signature) && !findContract(signature.contract).issuer)
      .toReversed()
      .map(signature => {
        const { nickname, avatar } = people.get(signature.user)!
        return {
          id: signature.application ? `application ${signature.application}` : signature.id,
          title: findContract(signature.contract).name,
          picture: avatar,
          text: signature.application ? `${nickname} · application ${signature.application}` : nickname,
          actions: [
            action('Pass', () => review(signature, true)),
            action('Refuse', ({ reason }) => review(signature, false, { remark: reason }), {
              reason: '签署姓名与实名信息不一致',
            }),
          ],
        }
      }),
}
