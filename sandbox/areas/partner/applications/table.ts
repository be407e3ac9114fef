/*
 * Holds the partner applications, their states and the nine that the sandbox starts with. Payment,
 * signing and review change `status` in place, and the two predicates here tell other code where
 * an application stands. The seeds point at warehouse movements and signatures by id, while
 * signatures and vouchers point back by application number, so the order of the seeds is part of
 * the data.
 */
import { table } from '../../../core/tables'
import { area } from '../../../core/regions'
import { day, hour } from '../../../core/time'
import { addPicture } from '../../../services/cdn/drawing'
import { seededItems } from '../../agent/warehouse/seed'
import { movements } from '../../agent/warehouse/stock'
import { seededFills } from '../contracts/signatures'
import type { ItemKey } from './items'

/**
 * The views send these numbers out as they are and the seeds write them as plain digits, so
 * renumbering touches both.
 */
export const statuses = {
  unpaid: 0,
  transferInReview: 1,
  paid: 2,
  transferRefused: 3,
  signingInReview: 4,
  signed: 5,
  signingRefused: 6,
  completed: 7,
} as const

export interface StoredApplication {
  id: number
  /** Users: who filed it, whom it makes a partner, and his service assistant. */
  filer: number
  /**
   * The one who has to sign: `applicationToSign` refuses everybody else, even the filer if he is
   * another user.
   */
  partner: number
  assistant: number
  item: ItemKey
  at: number
  status: (typeof statuses)[keyof typeof statuses]
  /**
   * Why a transfer or a signing was refused. Payment and a new signing clear it.
   */
  remark?: string
  /**
   * Needed for an item with goods, since `markPaid` reads it without a check.
   */
  receiver?: { name: string; phone: string; district: number; street: string }
  payKey: string
  payNumber?: string
  /** The transfer's screenshot. */
  proof?: string
  /** The warehouse movements of its goods. */
  purchase?: number
  shipment?: number
  /** Its latest signature. */
  fill?: number
}

/**
 * A refused signing counts too, so the partner can sign again without another payment.
 */
export const awaitsSignature = ({ status }: StoredApplication) =>
  status === statuses.paid || status === statuses.signingRefused
export const isApproved = ({ status }: StoredApplication) => status === statuses.signed || status === statuses.completed

const proof = addPicture(
  'partner/transfer.svg',
  360,
  480,
  ['#f4f8ff', '#e2ecff'],
  '<circle cx="180" cy="140" r="48" fill="#2ba245"/><path d="m156 140 18 18 32-34" fill="none" stroke="#fff" stroke-width="9"/><g text-anchor="middle" fill="#1f2329"><text x="180" y="250" font-size="34">转账成功</text><text x="180" y="300" font-size="20" fill="#8a8f99">预计两小时内到账</text></g>',
)

type Seed = Pick<StoredApplication, 'item' | 'status'> & Partial<StoredApplication>

/** Applications 1 to 8 have the states 0 to 7. User 1 sees them all; user 2 has none. */
function seedApplications(): StoredApplication[] {
  const { shopperCartons, rice } = seededItems
  // Takes the item's first movement of that kind. The stock seeds must hold one, or seeding fails.
  const moved = (item: number, kind: string) => movements.find(one => one.item === item && one.kind === kind)!.id
  const receiver = { name: '沐青', phone: '13900004100', district: area('大理市'), street: '大理古城人民路218号' }
  // `payNumber(3)` gives "42000023182026037731".
  const payNumber = (serial: number) => `420000231820260${serial}7731`
  const seeds: Seed[] = [
    { item: 'honey', status: 0, receiver },
    { item: 'training', status: 1, partner: 4, proof },
    { item: 'honey', status: 2, receiver, payNumber: payNumber(3), purchase: moved(shopperCartons, 'purchase') },
    { item: 'city', status: 3, proof, remark: '截图中看不到转账金额和收款账号' },
    { item: 'city', status: 4, proof, fill: seededFills.waiting },
    {
      item: 'rice',
      status: 5,
      partner: 3,
      assistant: 4,
      receiver: { ...receiver, name: '周小满' },
      payNumber: payNumber(6),
      purchase: moved(rice, 'purchase'),
      shipment: moved(rice, 'shipment'),
      fill: seededFills.passed,
    },
    { item: 'city', status: 6, filer: 3, proof, fill: seededFills.refused, remark: '签署姓名与实名信息不一致' },
    { item: 'training', status: 7, payNumber: payNumber(8), fill: seededFills.usedVouchers },
    { item: 'training', status: 5, payNumber: payNumber(9), fill: seededFills.vouchers },
  ]
  // The seed is spread last, so its own values win over these defaults. Application 3 has index 2
  // and is dated 24 days and 4 hours back.
  return seeds.map((seed, index) => ({
    id: index + 1,
    filer: 1,
    partner: 1,
    assistant: 3,
    at: Date.now() - index * 12 * day - (2 + index) * hour,
    payKey: crypto.randomUUID(),
    ...seed,
  }))
}

export const applications = table<StoredApplication>('partner applications', seedApplications)
