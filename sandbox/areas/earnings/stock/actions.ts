import type { Direction } from '@/areas/earnings/stock/api'
import { pageOf, type Handlers } from '../../../core/handlers'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { sum } from '../../../core/rows'
import { dateTime, day } from '../../../core/time'
import { keepSpreadsheet } from '../../../services/cdn/spreadsheets'
import { inPeriod } from '../../../core/period'
import { hasId } from '../sales'
import { keepsStock, kinds, movementsOf, stockedGoods, type StockMovement } from './movements'

const year = 365 * day
const pieces = (movements: StockMovement[]) => sum(movements, ({ count }) => count)
const stockAfter = (movements: StockMovement[]) =>
  sum(movements, ({ kind, count }) => (kind.direction === 'in' ? count : -count))
const orderNumber = ({ id, kind }: StockMovement) => `${kind.direction === 'in' ? 'RK' : 'CK'}${id}`

const movementsOfGoods = (user: Person, goodsId: string) =>
  movementsOf(user).filter(({ product }) => hasId(product, goodsId))

const selected = (user: Person, { goods_id, date_value, type }: Record<'goods_id' | 'date_value' | 'type', string>) =>
  movementsOfGoods(user, goods_id).filter(
    ({ kind, at }) => type.split(',').includes(String(kind.id)) && inPeriod(date_value, at),
  )

function directionView(direction: Direction, movements: StockMovement[], yearEarlier: StockMovement[]) {
  const ownKinds = kinds.filter(kind => kind.direction === direction)
  const total = pieces(movements.filter(({ kind }) => kind.direction === direction))
  const stat = ownKinds.map(kind => {
    const own = movements.filter(movement => movement.kind === kind)
    return {
      type: kind.id,
      title: kind.title,
      count: pieces(own),
      percent: total ? Math.round((pieces(own) / total) * 1000) / 10 : 0,
      time: own.length,
      diff_count: pieces(own) - pieces(yearEarlier.filter(movement => movement.kind === kind)),
    }
  })
  return { total, stat, types: ownKinds.map(({ id }) => id) }
}

export const stock = {
  'goods_stock_stat/home': ({ goods_id, date_value }, { user }) => {
    const all = movementsOfGoods(user, goods_id)
    const movements = all.filter(({ at }) => inPeriod(date_value, at))
    const yearEarlier = all.filter(({ at }) => at + year <= Date.now() && inPeriod(date_value, at + year))
    const stockIn = directionView('in', movements, yearEarlier)
    const stockOut = directionView('out', movements, yearEarlier)
    const undelivered = pieces(all.filter(({ kind, at }) => kind.title === '销售出库' && at > Date.now() - 3 * day))
    return {
      goods_list: keepsStock(user) ? stockedGoods.map(({ id, name }) => ({ key: id, value: name })) : [],
      remain_stock: stockAfter(all),
      diff_stock: stockAfter(all.filter(({ at }) => at > Date.now() - year)),
      no_deliver_count: undelivered,
      real_remain_stock: stockAfter(all) + undelivered,
      total_in_count: stockIn.total,
      total_out_count: stockOut.total,
      in_stat: stockIn.stat,
      out_stat: stockOut.stat,
      in_types: stockIn.types,
      out_types: stockOut.types,
    }
  },
  'goods_stock_stat/export': (fields, { user, origin }) => {
    const movements = selected(user, fields)
    if (!movements.length) refuse('没有可导出的数据')
    const path = keepSpreadsheet(
      '出入库明细',
      ['单号', '类型', '商品', '数量', '时间'],
      movements.map(row => [orderNumber(row), row.kind.title, row.product.name, row.count, dateTime(row.at)]),
    )
    return { file_url: picture(path, origin) }
  },
  'goods_stock_stat/log': (fields, { user }) => {
    const rows = selected(user, fields).map(movement => ({
      intro: `${movement.kind.title} · ${movement.product.name}`,
      value: movement.count,
      created_at: dateTime(movement.at),
      attribute: [
        { name: '单号', val: orderNumber(movement) },
        { name: '仓库', val: movement.id % 3 ? '大理中心仓' : '昆明前置仓' },
        { name: '经办人', val: user.nickname },
      ],
    }))
    return pageOf(rows, fields.page)
  },
} satisfies Partial<Handlers>
