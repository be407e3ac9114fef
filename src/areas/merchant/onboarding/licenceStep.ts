import { watchForNewRows } from '@/common/data/newRows'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { useSinglePicture } from '@/common/pictures/single'
import { accepted, request, Unanswered } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { areStored, checkStep, useStep } from './step'

/** The user's shops that wait for their review, as one page. */
async function askForApplications() {
  const { code, data } = await request('shop/index', {}, { isBusiness: 1 })
  const waiting = [...(data?.online_list ?? []), ...(data?.offline_list ?? [])].filter(
    ({ audit_status }) => !audit_status,
  )
  return { code, data: { data: waiting.map(({ shop_id }) => ({ id: shop_id })) } }
}

/** Step 3: the licences, and the submission of the whole application. */
export function useLicenceStep() {
  const page = usePage()
  const licence = useSinglePicture({ blocks: true })
  const permit = useSinglePicture({ blocks: true })
  const step = useStep({
    fill(application) {
      licence.reset(application.dtl_business_license)
      permit.reset(application.dtl_business_certificate)
    },
  })

  async function apply(check_key: string) {
    try {
      return await request('shop/add', { check_key }, { isBusiness: 1, movesMoney: true })
    } catch (error) {
      // The list shows whether the application arrived.
      if (error instanceof Unanswered && error.mayHaveActed) void page.open('pages/business/shop/shops')
      throw error
    }
  }

  // A modification makes no second shop, so it may simply go out again.
  const findApplication = step.shopId ? undefined : watchForNewRows(askForApplications)
  const deliver = sendOnce<{ dtl_business_license: string; dtl_business_certificate: string }>({
    async send(licences) {
      const check_key = await checkStep({ check_key: step.key, step: 3, ...licences })
      if (!check_key) throw new Unanswered('refused')
      return step.shopId
        ? request('shop/update', { check_key, shop_id: step.shopId }, { isBusiness: 1 })
        : apply(check_key)
    },
    find: async () => findApplication?.(() => true),
    looksAtOnce: false,
  })

  const { leave, leaveAgain } = useLeave()
  const { submit } = useSubmit(
    async () => {
      if (leaveAgain.value) return leaveAgain.value()
      if (!(await areStored(licence, permit))) return
      if (!licence.url) return toast('请上传营业执照')
      if (!permit.url) return toast('请上传经营许可证')
      const licences = { dtl_business_license: licence.url, dtl_business_certificate: permit.url }
      await accepted(deliver(licences).finally(loading()))
      await leave('pages/business/creatShop/step4', { type: step.kind.type, shopId: step.shopId || undefined })
    },
    { input: () => [licence.tile, permit.tile] },
  )

  return { step, licence, permit, submit }
}
