/*
 * Turns stored applications into the shapes that the app's API declares. `summaryOf` makes the
 * short row and `detailOf` the full page, which gathers data kept elsewhere: people, warehouse
 * movements, the contract and the vouchers. Nothing is stored here, so a response reflects the
 * tables as they are at that moment.
 */
import type { Application, ApplicationSummary, MovedGoods } from '@/areas/partner/applications/api'
import { yuan } from '../../../core/money'
import { people, picture } from '../../../core/people'
import { regionPath } from '../../../core/regions'
import { dateTime } from '../../../core/time'
import { itemOf, movements } from '../../agent/warehouse/stock'
import type { Movement } from '../../agent/warehouse/types'
import { findContract, partnerContract, platformCompany } from '../contracts/contracts'
import { items } from './items'
import { isApproved, statuses, type StoredApplication } from './table'
import { voucherCode, vouchers } from './vouchers'

const company = { name: platformCompany, open_bank: '大理苍洱农村商业银行古城支行', bank_no: '5300 0000 1234 5678 901' }

/**
 * Picks three fields, so the rest of the person's record stays out of the response. The user must
 * exist.
 */
function member(user: number) {
  const { id, nickname, mobile } = people.get(user)!
  return { id, nickname, mobile }
}

export function summaryOf(application: StoredApplication): ApplicationSummary {
  const { id, partner, item, status, at } = application
  // Folds eight states into three: signed and completed give 1, both refusals 2 and the rest 0, so
  // a paid application still shows 0.
  const isRefused = status === statuses.transferRefused || status === statuses.signingRefused
  return {
    id,
    apply_user: { nickname: member(partner).nickname },
    item_type: items[item].type,
    audit_status: isApproved(application) ? 1 : isRefused ? 2 : 0,
    created_at: dateTime(at),
  }
}

function movedGoods(movement: Movement, origin: string): MovedGoods {
  const item = itemOf(movement)
  // Without an order number one is made from the movement's time, so it is the same on each
  // request.
  return {
    sid: movement.orderNumber ?? `FH${movement.at}`,
    goods_image: picture(item.picture, origin),
    goods_name: item.title,
    sku_name: item.skuName,
    goods_count: movement.count,
  }
}

export function detailOf(application: StoredApplication, origin: string): Application {
  const { id, item, receiver, proof } = application
  // Until goods have moved these ids are missing, and the matching fields below go out as null.
  const purchase = movements.get(application.purchase)
  const shipment = movements.get(application.shipment)
  // Missing values go out as empty strings, an empty list or 0, so the keys are there in any
  // state. `receive_address` holds the street alone; the region's names go into `area_name`.
  return {
    id,
    apply_user: member(application.partner),
    share_user: member(application.assistant),
    item_type: items[item].type,
    receive_name: receiver?.name ?? '',
    receive_tel: receiver?.phone ?? '',
    receive_address: receiver?.street ?? '',
    area_name: receiver ? regionPath(receiver.district) : [],
    company,
    pay_uk: application.payKey,
    pay_amount: yuan(items[item].fee),
    pay_no: application.payNumber ?? '',
    pay_image: proof ? picture(proof, origin) : '',
    status: application.status,
    status_remark: application.remark ?? '',
    cloud_purchase: purchase ? movedGoods(purchase, origin) : null,
    cloud_order: shipment ? { ...movedGoods(shipment, origin), cloud_store_id: itemOf(shipment).warehouse } : null,
    contract: { id: partnerContract, name: findContract(partnerContract).name },
    contract_fill_id: application.fill ?? 0,
    three_training: vouchers
      .filter(voucher => voucher.application === id)
      .map(voucher => ({
        qrcode: voucherCode(voucher, origin),
        status: voucher.isUsed ? 1 : 0,
        name: voucher.name,
        price: yuan(voucher.price),
      })),
  }
}
