import { computed, reactive, ref, shallowRef } from 'vue'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'

export type AccountField = ReturnType<typeof useAccountField>

/** A typed account and the nickname that the host knows for it. `role` names the person in the texts. */
export function useAccountField(role: string) {
  const mobile = ref('')
  const found = shallowRef<{ mobile: string; nickname: string }>()
  /** Empty once the account is changed, so that it never seems to confirm another person. */
  const nickname = computed(() => (found.value?.mobile === mobile.value ? found.value.nickname : ''))
  const isComplete = computed(() => mobile.value.length === 11)
  const wrongAccount = `请输入正确的${role}账号`

  async function search(keyword: string) {
    const { code, msg, data } = await request('user/search', { keyword }, { isReturn: 1 })
    if (keyword !== mobile.value) return
    const user = code === 200 ? data?.data?.[0] : undefined
    if (user) found.value = { mobile: keyword, nickname: user.nickname }
    else toast(code === 200 ? wrongAccount : msg)
  }

  const searches = new Map<string, Promise<void>>()
  /** Joins a lookup of the same account that is under way. */
  async function lookUp() {
    if (!isComplete.value) return toast(wrongAccount)
    const keyword = mobile.value
    const lookup = searches.get(keyword) ?? search(keyword).finally(() => searches.delete(keyword))
    searches.set(keyword, lookup)
    await lookup
  }

  /** Waits for the nickname. It asks by itself, since a tap on a button doesn't blur the field on an iPhone. */
  const resolve = async () => void (isComplete.value && !nickname.value && (await lookUp()))

  const fault = computed(() => (!mobile.value ? `请输入${role}账号` : nickname.value ? undefined : wrongAccount))

  return reactive({ role, mobile, nickname, fault, lookUp, resolve })
}
