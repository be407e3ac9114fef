/*
 * Runs the last onboarding step: two licence pictures are checked by the host, and the key of that
 * check then submits the application. A step with a shopId updates that shop, one without adds a
 * new shop. Only after the host has accepted the submission does the page leave for step 4.
 */
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { useSinglePicture } from '@/common/pictures/single'
import { accepted, request, Unanswered } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { checkStep, useStep } from './step'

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

  const add = sendOnce((check_key: string) => request('shop/add', { check_key }, { isBusiness: 1, movesMoney: true }))
  async function apply(check_key: string) {
    try {
      return await add(check_key)
    } catch (error) {
      // The list shows whether the application arrived.
      if (error instanceof Unanswered && error.mayHaveActed) void page.open('pages/business/shop/shops')
      // Thrown again even when the list was opened, so that submit stops here and does not go on
      // to step 4.
      throw error
    }
  }

  async function send() {
    const licences = { dtl_business_license: licence.url, dtl_business_certificate: permit.url }
    // The submission needs the key of this reply, not step.key, so the check has to come first.
    const check_key = await checkStep({ check_key: step.key, step: 3, ...licences })
    await accepted(
      step.shopId ? request('shop/update', { check_key, shop_id: step.shopId }, { isBusiness: 1 }) : apply(check_key),
    )
  }

  const { leave, leaveAgain } = useLeave()
  const { submit } = useSubmit(
    async () => {
      // When leaveAgain holds a function, just that runs, and the application is neither checked
      // nor sent a second time.
      if (leaveAgain.value) return leaveAgain.value()
      await Promise.all([licence.finish(), permit.finish()])
      if (!licence.url) return toast('请上传营业执照')
      if (!permit.url) return toast('请上传经营许可证')
      await send().finally(loading())
      // A new application has '' as its shopId, which is left out here as undefined.
      await leave('pages/business/creatShop/step4', { type: step.kind.type, shopId: step.shopId || undefined })
    },
    { input: () => [licence.tile, permit.tile] },
  )

  return { step, licence, permit, submit }
}
