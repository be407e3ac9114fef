/*
 * Answers the app's requests about contracts, for signers and for issuers. A signer opens a linked
 * contract and submits a typed name or written fields, which are stored as a waiting signature.
 * That is tied to a partner application or an approval, at once or by a second request. An issuer
 * lists his contracts and their signatures and gives the verdict through `review`. The checks come
 * before the writes, so a refused request leaves the tables as they were.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { people, picture, profileOf, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { waitingContracts } from '../../chat/notices/table'
import { applications } from '../applications/table'
import { approvals } from './approvals'
import { contracts, findContract } from './contracts'
import { review } from './review'
import { publishSheets } from './sheets'
import { isWaiting, signatures, verdicts } from './signatures'
import { signedCopyUrl } from './signedCopy'
import { applicationToSign, attach, checkNotSigned, invitationTo, linkedContract, writingsFrom } from './signing'

/**
 * Another user's signature is refused in the same words as a missing one.
 */
const ownFill = (user: Person, id: string) =>
  signatures.find(one => String(one.id) === id && one.user === user.id) ?? refuse('签署记录不存在')

/**
 * A contract of the platform has no issuer, so nobody gets past this for one.
 */
function issuedBy(user: Person, id: string | number) {
  const contract = findContract(id)
  return contract.issuer === user.id ? contract : refuse('您没有该合同的管理权限')
}

export const contractActions = {
  'contract/fillDetail': (sent, { user, origin }) => {
    const contract = linkedContract(sent, user)
    return { images: publishSheets(contract).map(path => picture(path, origin)), sign_content: contract.fields }
  },
  'contract/fillSubmit': (sent, { user, origin }) => {
    const contract = linkedContract(sent, user)
    // The presence of `realname` decides the form, even when it is blank; a blank name is then
    // refused.
    const isByName = 'realname' in sent
    const content = isByName
      ? { realname: sent.realname.trim() || refuse('请填写姓名') }
      : { writings: writingsFrom(contract, sent) }
    // The application's id, taken from a typed signing only. When it is empty, `applicationToSign`
    // still has to find an application that waits, but the signature isn't tied to it yet.
    const business = isByName ? sent.type_id : ''
    const application = sent.type === '2' ? applicationToSign(contract, user, business) : undefined
    // A signing by hand names its application only in the report that follows.
    const isAttached = application && business
    if (!isAttached) checkNotSigned(contract, user)

    const signature = signatures.add({
      ...content,
      contract: contract.id,
      user: user.id,
      at: Date.now(),
      fileKey: crypto.randomUUID(),
      verdict: verdicts.waiting,
    })
    // Comes after the signature is stored, since `attach` writes its id into the application.
    if (isAttached) attach(signature, application)
    const invitation = invitationTo(contract, user)
    // Also closes the link: `linkedContract` refuses a `fill_id` whose invitation is gone.
    if (invitation) waitingContracts.remove(invitation)
    return { id: signature.id, pdf_path: signedCopyUrl(signature, origin) }
  },
  'contract/fillInfo': ({ id }, { user, origin }) => {
    const signature = signatures.get(id) ?? refuse('签署记录不存在')
    const readers = [signature.user, applications.get(signature.application)?.filer]
    // The signer and the application's filer may read the copy; anybody else has to be the
    // contract's issuer.
    if (!readers.includes(user.id)) issuedBy(user, signature.contract)
    return { path: signedCopyUrl(signature, origin) }
  },
  'partner_apply/contractFill': ({ id, fill_id }, { user }) => {
    const signature = ownFill(user, fill_id)
    // A repeated report for the same application changes nothing. A signature tied to application
    // 5 returns here for id "5" and is refused for id "6".
    if (String(signature.application) === id) return null
    if (signature.application) refuse('该签署已用于其他申请')
    attach(signature, applicationToSign(findContract(signature.contract), user, id))
    return null
  },
  'approval/applyFlowUpdate': ({ id, contract_fill_id }, { user }) => {
    const signature = ownFill(user, contract_fill_id)
    const approval = approvals.find(one => String(one.id) === id && one.user === user.id) ?? refuse('审批不存在')
    // Keeps a signature on one contract from settling an approval that asks for another.
    if (approval.contract !== signature.contract) refuse('合同与审批不符')
    approval.fill = signature.id
    return null
  },
  'contract/index': ({ page }, { user }) =>
    pageOf(
      contracts
        .filter(({ issuer }) => issuer === user.id)
        .map(({ id, name }) => {
          // Waiting signatures are in both numbers: the seeds give contract 1 a `signed_count` of
          // 12 and an `audit_count` of 2.
          const signed = signatures.filter(({ contract }) => contract === id)
          return { id, name, signed_count: signed.length, audit_count: signed.filter(isWaiting).length }
        }),
      page,
    ),
  'contract/signIndex': ({ page, keyword = '', contract_id }, { user, origin }) => {
    const { id } = issuedBy(user, contract_id)
    const rows = signatures
      .filter(({ contract }) => contract === id)
      .toSorted((a, b) => b.at - a.at)
      .map(signature => ({
        id: signature.id,
        user: profileOf(people.get(signature.user)!, origin),
        created_at: dateTime(signature.at),
        audit_status: signature.verdict,
        pdf_path: signedCopyUrl(signature, origin),
      }))
    // The search needs the nicknames, so it runs on the finished rows; an empty keyword matches
    // them all. Paging comes last, so that pages are cut from the matches.
    return pageOf(
      rows.filter(({ user }) => user.nickname.includes(keyword.trim())),
      page,
    )
  },
  'contract/signAudit': ({ id, audit_status, audit_remark, again }, { user }) => {
    const signature = signatures.get(id) ?? refuse('签署记录不存在')
    issuedBy(user, signature.contract)
    // Without this check, the call of `review` below would take any other value for a refusal.
    if (audit_status !== '1' && audit_status !== '2') refuse('审核状态有误')
    review(signature, audit_status === '1', { remark: audit_remark, again: again === '1' })
    return null
  },
} satisfies Partial<Handlers>
