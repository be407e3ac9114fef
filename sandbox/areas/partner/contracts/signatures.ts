import type { Person } from '../../../core/people'
import { table } from '../../../core/tables'
import { day, hour } from '../../../core/time'
import { findContract, partnerContract } from './contracts'

export const verdicts = { waiting: 0, passed: 1, refused: 2 } as const

/** One signing. Its id is also that of its fill, the signed copy. */
export interface StoredSignature {
  id: number
  contract: number
  user: number
  at: number
  /** Names the PDF, so that nobody can guess another signer's. */
  fileKey: string
  /** Either the typed name, or the PNG data URL of each field. */
  realname?: string
  writings?: Record<string, string>
  /** The partner application that it belongs to. */
  application?: number
  verdict: (typeof verdicts)[keyof typeof verdicts]
  remark?: string
  /** The review has asked for another signing. */
  again?: boolean
}

type Seed = Pick<StoredSignature, 'contract' | 'user' | 'verdict'> & Partial<StoredSignature>

/** The fills of the seeded applications. */
export const seededFills = { waiting: 201, passed: 202, refused: 203, vouchers: 204, usedVouchers: 205 }

function seedSignatures(): StoredSignature[] {
  const { waiting, passed, refused } = verdicts
  const ofApplication = (id: number, application: number, verdict: Seed['verdict'], user = 1): Seed => ({
    id,
    application,
    verdict,
    user,
    contract: partnerContract,
  })
  const seeds: Seed[] = [
    ...Array.from({ length: 12 }, (_, index) => ({
      contract: 1,
      user: 3021 + index,
      verdict: index < 2 ? waiting : index % 4 ? passed : refused,
    })),
    { contract: 2, user: 3024, verdict: passed },
    { contract: 2, user: 3027, verdict: passed },
    ofApplication(seededFills.waiting, 5, waiting),
    ofApplication(seededFills.passed, 6, passed, 3),
    ofApplication(seededFills.refused, 7, refused),
    ofApplication(seededFills.usedVouchers, 8, passed),
    ofApplication(seededFills.vouchers, 9, passed),
  ]
  return seeds.map((seed, index) => ({
    id: 101 + index,
    at: Date.now() - index * day - (3 + index) * hour,
    fileKey: crypto.randomUUID(),
    ...seed,
  }))
}

export const signatures = table<StoredSignature>('contract signatures', seedSignatures)

export const isWaiting = ({ verdict }: StoredSignature) => verdict === verdicts.waiting

/** How many signatures wait for this user's review. */
export const reviewsDue = ({ id }: Person) =>
  signatures.filter(signature => isWaiting(signature) && findContract(signature.contract).issuer === id).length
