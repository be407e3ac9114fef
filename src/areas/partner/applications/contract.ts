import { useOpening } from '@/common/data/submit'
import { comesToFront } from '@/common/navigation/onTop'
import { accepted, request } from '@/config/request'
import { loading } from '@/kit/dialogs'
import { openPage, usePage } from '@/kit/pages'
import { linkTime } from '../contracts/card'
import { openSignedCopy } from '../contracts/signedCopy'
import type { Application } from './api'
import { stateOf } from './states'

/** Returns the function that opens an application's contract: for signing, or as the signed copy. */
export function useOpenContract(aid: string) {
  const page = usePage()

  return useOpening(async (application: Application) => {
    const { contractAction } = stateOf(application)
    if (contractAction === 'sign') {
      const { id } = application.contract!
      await openPage('pages/tools/contract/contractDetail', { id, ts: linkTime(), aid, source: 'partner' })
    } else if (contractAction === 'view') {
      const copy = await accepted(request('contract/fillInfo', { id: application.contract_fill_id }).finally(loading()))
      if (await comesToFront(page)) await openSignedCopy(copy?.path)
    }
  }).submit
}
