import { trackEdits } from '@/common/data/edits'
import { listen } from '@/kit/events'
import { onShow } from '@/kit/pages'
import { isText, listOf } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { isServiceGroup, isUsageRule } from '../details/shapes'
import { useLateAnswer } from '../answer'
import type { Draft } from './draft'

/**
 * Writes what the editor's sub-pages answer into the draft. Call what this returns once the host has filled the draft,
 * which would undo an earlier answer.
 */
export function useAnswers(draft: Draft, isFilled: () => boolean) {
  const takeLate = useLateAnswer()
  // An empty answer leaves its field as it was.
  function takeStored() {
    draft.item.g_keywords = storage.take('keyword', isText) || draft.item.g_keywords
    draft.remark = storage.take('remarkes', isText) || draft.remark
    // Not removed: the details page starts from it when it is opened again.
    const groups = storage.get('service_detail', listOf(isServiceGroup))
    if (groups?.length) Object.assign(draft, { sg_service_detail: groups, detail: groups[0]!.class_name })
    const rules = storage.take('userRules', listOf(isUsageRule))
    if (rules?.length) Object.assign(draft, { sg_service_rule: rules, rules: rules[0]!.brand_name })
  }
  onShow(() => isFilled() && takeStored())

  listen('update', freight => {
    if (!freight) return // a login
    draft.item.g_template_id = freight.g_template_id
    draft.g_template_text = freight.ft_title
  })
  listen('parameter', ({ parameter }) => {
    draft.parameterArr = parameter
    draft.parameter = parameter.reduce((text, { title, content }) => `${title}-${content}  ${text}`, '')
  })
  listen('power', ({ power }) => (draft.item.g_interests_protection = power))
  listen('gd_content', description => {
    if (typeof description === 'string') return // meant for the other goods editor
    draft.item.gd_description = description.html
    draft.item.img_key = description.img_key
  })
  listen('submitSku', ({ submitSku, before = [] }) => {
    const { sku } = draft.item // emptied by "多规格", while the builder keeps its rows
    draft.item.sku = sku.length ? trackEdits(before)(submitSku, sku) : submitSku
  })
  listen('specIdArr', ({ specIdArr }) => (draft.item.g_spec_id_arr = specIdArr))
  listen('goods_img', keys => (draft.item.sku_goods_img = keys))
  listen('spectitle', names => (draft.specName = names))

  return () => {
    takeLate()
    takeStored()
  }
}
