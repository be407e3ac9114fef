import type { Id, PageOf } from '@/config/request'

/** Names the contract in every request of a signing. `ts` and `fill_id` may be empty. */
type ContractLink = { id: Id; ts: string; fill_id: string }

declare module '@/config/request' {
  interface Api {
    'contract/fillDetail': { send: ContractLink; reply: { images: string[]; sign_content: SignatureField[] } }
    'contract/fillSubmit': { send: ContractLink & (NameSignature | HandSignature); reply: Fill }
    'contract/fillInfo': { send: { id: Id }; reply: { path: string } }
    /** These two report a new fill to the application, or the approval, that it belongs to. */
    'partner_apply/contractFill': { send: { id: Id; fill_id: Id } }
    'approval/applyFlowUpdate': { send: { id: Id; contract_fill_id: Id } }
    'contract/index': { send: { page: number }; reply: PageOf<IssuedContract> }
    'contract/signIndex': { send: { page: number; keyword: string; contract_id: Id }; reply: PageOf<Signature> }
    /** `again` 1 asks the signer to sign again. */
    'contract/signAudit': { send: { id: Id; audit_status: Verdict; audit_remark: string; again: 0 | 1 } }
  }
}

/** How every signing is entered. */
export type ContractEntry = {
  id: Id
  /** When the link or card was made, in seconds. */
  ts?: string | number
  /** An existing fill that the signer completes. */
  fid?: Id
  /** What the signing belongs to: a partner application if `source` is "partner", else an approval. */
  aid?: Id
  /** The signer's name, fixed by whoever invited him. */
  name?: string
  /** "partner", "comp" (invited on the home tab) or empty. */
  source?: string
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** The contract to read, and the way to sign it. */
    'pages/tools/contract/contractDetail': { query: ContractEntry }
    /** Signs it with a typed name. */
    'pages/tools/contract/AnchorAuthentication': { query: ContractEntry }
    /** Signs it by hand. `key` authenticates the signer; `sid` is the user who shared the contract. */
    'pages/tools/contract/signList': { query: Omit<ContractEntry, 'name'> & { key?: string; sid?: Id } }
    /** The pad for one of the fields that are signed by hand. `type` is the field's key. */
    'pages/tools/contract/sign': { query: { type: string } }
    /** The signatures under one's own contract. */
    'pages/tools/contract/memberList': { query: { id: Id } }
  }
}

declare module '@/kit/events' {
  interface Events {
    /** The local address of the picture that the pad has made. */
    signBack: string
  }
}

declare module '@/kit/storage' {
  interface Stored {
    /** The text that the pad asks for. */
    signIntro: string
  }
}

export interface NameSignature {
  realname: string
  /** 2: a partner application; 1: an invitation on the home tab; 0: any other. */
  type: 0 | 1 | 2
  type_id: string
}

export interface HandSignature {
  auth_key: string
  share_user_id: string
  /** JSON: each field's key with its picture as a data URL. */
  sign_content: string
  /** 2: a partner application. */
  type: 2 | ''
}

/** A signed copy. */
export interface Fill {
  id: Id
  pdf_path: string
}

export interface SignatureField {
  title: string
  /** Its key. "w_promise" is a whole sentence, which needs the long pad. */
  value: string
  /** What the signer has to write. */
  intro: string
}

export interface IssuedContract {
  id: Id
  name: string
  signed_count: number
  /** Signatures that wait for a review. */
  audit_count: number
}

/** 1: passed; 2: refused. */
export type Verdict = 1 | 2

export interface Signature {
  id: Id
  user: { avatar: string; nickname: string } | null
  created_at: string
  /** 0 while it waits, then the verdict. */
  audit_status: number
  pdf_path: string
}
