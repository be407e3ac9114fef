import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { isText, recordWith } from '@/kit/shape'
import type { AreaReport, ReportProduct } from '../api'

export const useReport = (id: Id, options?: { immediate?: boolean; once?: boolean }) =>
  useRecord(() => request('area_up/unitShow', { id }), { ...options, shape: recordWith({ name: isText }) })

export const useProducts = () =>
  useRecord(() => request('area_up/goodsIndex'), {
    once: true,
    silent: true,
    shape: recordWith({ data: Array.isArray }),
  })

export const productOptions = (products: ReportProduct[]) =>
  products.map(({ goods_id, goods_name }) => ({ value: goods_id, text: goods_name }))

export const regionNameOf = ({ province_name, city_name, district_name }: AreaReport) =>
  [province_name, city_name, district_name].join('-')
