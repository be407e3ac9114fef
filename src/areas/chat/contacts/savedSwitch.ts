import { reactive, ref, watch } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { asReply } from '@/common/im/replies'
import { loading, toast } from '@/kit/dialogs'

/** A switch whose setting the chat service keeps. It moves at once, and moves back if `save` fails. */
export function useSavedSwitch(stored: () => boolean, save: (isOn: boolean) => Promise<unknown>) {
  const isOn = ref(false)
  watch(stored, now => (isOn.value = now), { immediate: true })

  const { submit: flip } = useSubmit(async () => {
    const wanted = (isOn.value = !isOn.value)
    const { code, msg } = await asReply(save(wanted)).finally(loading())
    if (code === 200) return
    isOn.value = !wanted
    toast(msg)
  })
  return reactive({ isOn, flip })
}
