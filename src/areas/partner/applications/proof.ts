import { computed, reactive, watch } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { useSinglePicture } from '@/common/pictures/single'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import type { useApplication } from './record'

export type TransferProof = ReturnType<typeof useTransferProof>

/** The screenshot of a bank transfer. `onSent` runs once the host has it, also if only a second look shows that. */
export function useTransferProof(record: ReturnType<typeof useApplication>, onSent: () => unknown) {
  const picture = useSinglePicture({ blocks: true })
  const storedImage = computed(() => record.data?.pay_image ?? '')
  watch(storedImage, image => picture.reset(image))
  const isChanged = computed(() => picture.url !== storedImage.value)

  let imageBefore = ''
  const { submit: send, busy } = useSubmit(
    async () => {
      await picture.finish()
      if (!picture.url) return toast('请上传转账截图')
      if (!isChanged.value) return
      imageBefore = storedImage.value
      const sent = { id: record.data!.id, pay_image: picture.url }
      await accepted(request('partner_apply/payOffline', sent).finally(loading()))
      await onSent()
    },
    {
      reread: record,
      onReread: () => storedImage.value !== imageBefore && onSent(),
    },
  )

  return reactive({ picture, isChanged, busy, send })
}
