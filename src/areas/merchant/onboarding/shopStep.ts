/*
 * Runs the first onboarding step, which collects the shop's own data, its region, its category and
 * two cropped pictures. For a modification, useStep hands the stored application to fill, which
 * writes it over the defaults. On submit the parts are merged into one ShopFacts, tested by
 * firstProblem and checked by the host; the key of the reply opens step 2.
 */
import { computed, reactive, ref, shallowRef, toRefs } from 'vue'
import { askSource, type PictureSource } from '@/common/pictures/source'
import { useKeptForm } from '@/common/data/keptForm'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { useSinglePicture } from '@/common/pictures/single'
import type { RegionChoice } from '@/common/regions'
import { chooseImages } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import type { ShopFacts } from './api'
import { checkStep, useStep } from './step'

type SourceQuestion = () => Promise<PictureSource | undefined>

/**
 * Gives the text for the first failing field, so the user sees one problem at a time, or undefined
 * when the facts can be sent.
 */
function firstProblem(facts: ShopFacts) {
  if (!facts.dtl_contact_name) return '请输入店主姓名'
  if (!facts.dtl_tell) return '请输入店主手机号码'
  if (!facts.shop_name) return '请输入店铺名称'
  if (!facts.area_ids[0]) return '请选择店铺地址'
  if (!facts.shop_lat) return '请选择详细地址'
  if (!facts.dtl_headimage) return '请上传门店头像'
  if (!facts.dtl_cover_photo) return '请上传门店照片'
  if (!facts.inviter_name) return '请输入服务助教姓名'
  if (!facts.inviter_mobile) return '请输入服务助教联系电话'
  // The times are compared as text, which follows the clock only with two-digit hours: '09:00' >
  // '22:00' is false, but '9:00' > '22:00' would be true. Equal times pass, while 22:00 to 02:00
  // is refused.
  if (facts.dtl_opentime_start > facts.dtl_opentime_end) return '结束营业时间不得早于开始营业时间'
  return undefined
}

const useCroppedPicture = (crop: number, ask: SourceQuestion) =>
  useSinglePicture({
    blocks: true,
    // No source chosen gives an empty list, so the device's picker is not opened.
    async pick() {
      const source = await ask()
      return source ? chooseImages({ source, crop }) : []
    },
  })

/** Step 1: the shop's own data. */
export function useShopStep(askPhotoSource: SourceQuestion) {
  const form = reactive({
    dtl_contact_name: '',
    dtl_tell: '',
    shop_name: '',
    dtl_address: '',
    shop_lat: '',
    shop_lan: '',
    inviter_name: '',
    inviter_mobile: '',
    dtl_opentime_start: '09:00',
    dtl_opentime_end: '22:00',
  })
  // A shallow ref reacts only to a new object, so replace the value whole and never change ids or
  // text inside it.
  const region = shallowRef<{ ids: ShopFacts['area_ids']; text: string }>({ ids: [], text: '' })
  const wantedCategory = ref<number>()
  // The refs are shared, so a value written to the kept form also lands in form, region and
  // wantedCategory.
  const restore = useKeptForm(reactive({ ...toRefs(form), region, wantedCategory }))
  const headImage = useCroppedPicture(1, askSource)
  const photo = useCroppedPicture(744 / 422, askPhotoSource)

  const step = useStep({
    needsConfig: true,
    fill(application) {
      // An empty or missing value keeps what the form has; without an opening time, '09:00' stays.
      for (const name of Object.keys(form) as (keyof typeof form)[])
        form[name] = String(application[name] || form[name])
      region.value = { ids: application.area_ids ?? [], text: application.area_ids_text ?? '' }
      // A missing category becomes NaN, which equals no id, so category falls back to the first of
      // the list.
      wantedCategory.value = Number(application.shop_category?.[0])
      headImage.reset(application.dtl_headimage)
      photo.reset(application.dtl_cover_photo)
      // Comes last so that the application's values above cannot overwrite what it puts back.
      restore()
    },
  })

  const categories = computed(() =>
    (step.config.data?.[step.kind.categories] ?? []).map(({ id, name }) => ({ value: id, text: name })),
  )
  // Shows the wanted category if the list has it, else the first one; undefined means the list is
  // empty, and submit then sends no category.
  const category = computed({
    get: () => (categories.value.find(({ value }) => value === wantedCategory.value) ?? categories.value[0])?.value,
    set: id => (wantedCategory.value = id),
  })

  function setRegion(levels: RegionChoice[]) {
    region.value = { ids: levels.map(({ id }) => id), text: levels.map(({ name }) => name).join(' ') }
  }

  const { leave } = useLeave()
  const { submit } = useSubmit(
    async () => {
      // The urls read below are complete only once both pictures have finished.
      await Promise.all([headImage.finish(), photo.finish()])
      const facts: ShopFacts = {
        ...form,
        shop_type: step.kind.type,
        shop_category: category.value === undefined ? [] : [category.value],
        area_ids: region.value.ids,
        dtl_headimage: headImage.url,
        dtl_cover_photo: photo.url,
      }
      const problem = firstProblem(facts)
      if (problem) return toast(problem)
      const key = await checkStep({ step: 1, ...facts }).finally(loading())
      await leave('pages/business/creatShop/step2', { key, ...step.query })
    },
    { input: () => [form, region.value, wantedCategory.value, headImage.tile, photo.tile] },
  )

  return { step, form, region, setRegion, categories, category, headImage, photo, submit }
}
