import { computed, reactive, shallowRef } from 'vue'
import { requireId } from '@/common/data/reply'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { comesOnTop } from '@/common/navigation/onTop'
import { accepted, request, Unanswered } from '@/config/request'
import { loading } from '@/kit/dialogs'
import { goBack, relaunch, stack, usePage } from '@/kit/pages'
import type { Fill, HandSignature, NameSignature } from './api'
import { openSignedCopy } from './signedCopy'

export const leaveToHome = () => relaunch('pages/tabBar/index')

/** Back past the contract page, unless the app was started with it. */
function leaveToOpener() {
  const isContractFirst = stack.some(({ route, at }) => at === 1 && route === 'pages/tools/contract/contractDetail')
  return isContractFirst ? leaveToHome() : goBack(2)
}

/** What follows the submission. */
interface Ending {
  /** Tells the application or approval of the new fill. */
  report?: (aid: string, fill: Fill) => Promise<{ code: number; msg: string }>
  leave: () => unknown
}

const SIGNING_IN_REVIEW = 4

const endings = {
  plain: { leave: leaveToHome },
  approval: {
    report: (aid, { id }) => request('approval/applyFlowUpdate', { id: aid, contract_fill_id: id }),
    leave: leaveToOpener,
  },
  // The submission itself names the application.
  partnerByName: { leave: () => goBack(2) },
  partnerByHand: {
    report: (aid, { id }) => request('partner_apply/contractFill', { id: aid, fill_id: id }),
    leave: leaveToOpener,
  },
} satisfies Record<string, Ending>

function endingOf(by: 'name' | 'hand', source: string, aid: string): Ending {
  if (source === 'partner' && by === 'name') return endings.partnerByName
  if (!aid) return endings.plain
  return source === 'partner' ? endings.partnerByHand : endings.approval
}

/** The fill that a partner application has got, once the host has taken the signature. */
async function findFill(aid: string): Promise<Fill | undefined> {
  const application = await accepted(request('partner_apply/detail', { id: aid }, { isReturn: 1 }))
  if (application.status !== SIGNING_IN_REVIEW) return undefined
  const id = application.contract_fill_id
  return { id, pdf_path: (await accepted(request('contract/fillInfo', { id }))).path ?? '' }
}

/**
 * Signs the contract that the page's query names: submits, reports, opens the signed copy and leaves. `input` is that of
 * `useSubmit`.
 */
export function useSigning(by: 'name' | 'hand', input?: () => unknown) {
  const page = usePage<'pages/tools/contract/AnchorAuthentication' | 'pages/tools/contract/signList'>()
  const { id = '', ts = '', fid = '', aid = '', source = '' } = page.query
  const ending = endingOf(by, source, aid)
  const { report, leave } = ending
  const submit = sendOnce((signature: NameSignature | HandSignature) =>
    request('contract/fillSubmit', { id, ts, fill_id: fid, ...signature }).then(requireId),
  )
  /** An earlier try got no answer, and the partner application can tell whether it has arrived. Nothing else can. */
  let mayBeSigned = false
  const findSigned = async () => (mayBeSigned ? findFill(aid) : undefined)
  async function findOrSubmit(signature: NameSignature | HandSignature) {
    try {
      return (await findSigned()) ?? (await accepted(submit(signature)))
    } catch (error) {
      mayBeSigned ||= ending === endings.partnerByName && error instanceof Unanswered && error.mayHaveActed
      const signed = await findSigned().catch(() => undefined) // the user is told of the first failure
      if (!signed) throw error
      return signed
    }
  }

  /** Kept, so that after a failed report only the report is repeated. */
  const fill = shallowRef<Fill>()
  async function submitAndReport(signature: NameSignature | HandSignature) {
    fill.value ??= await findOrSubmit(signature)
    if (report) await accepted(report(aid, fill.value))
  }

  const { submit: sign, busy } = useSubmit(
    async (signature: NameSignature | HandSignature) => {
      await submitAndReport(signature).finally(loading())
      if (await comesOnTop(page)) await openSignedCopy(fill.value!.pdf_path)
      if (await comesOnTop(page)) await leave()
      return true
    },
    { lost: '没有收到签署结果', once: true, input },
  )

  /** `isSigned`: the host has the signature, so it can't be changed any more. */
  return reactive({ sign, busy, isSigned: computed(() => !!fill.value) })
}
