import { reactive, ref, watch } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { asReply } from '@/common/im/replies'
import { loading, toast } from '@/kit/dialogs'

interface Setting {
  stored: () => boolean
  save: (isOn: boolean) => Promise<unknown>
  /** Reads again what `stored` looks at. */
  reload: () => unknown
}

/** A switch whose setting the chat service keeps. It moves at once, and moves back if `save` fails. */
export function useSavedSwitch({ stored, save, reload }: Setting) {
  const isOn = ref(false)
  watch(stored, now => (isOn.value = now), { immediate: true })

  const { submit: flip } = useSubmit(async () => {
    isOn.value = !isOn.value
    const { code, msg } = await asReply(save(isOn.value)).finally(loading())
    if (code !== 200) {
      isOn.value = stored()
      toast(msg)
    }
    // Also after a failure: the service may have saved the setting although its reply was lost.
    void reload()
  })
  return reactive({ isOn, flip })
}
