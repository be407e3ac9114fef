import { ref } from 'vue'
import { useDelay } from '@/common/app/timers'
import { useLeave } from '@/common/navigation/leave'
import { toast } from '@/kit/dialogs'
import { outcomeText } from '../outcome'

/** For a page that shows the host's text for a second and then goes back. Its buttons must do nothing meanwhile. */
export function useFinish() {
  const isFinished = ref(false)
  const delay = useDelay()
  const { leaveBack } = useLeave()
  function finish(text: string) {
    isFinished.value = true
    toast(outcomeText(true, text), { ms: 1000 })
    delay(1000, leaveBack)
  }
  return { finish, isFinished }
}
