import { computed, reactive, ref, shallowRef } from 'vue'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'

export type AccountField = ReturnType<typeof useAccountField>

/** A typed account and the nickname that the host knows for it. `role` names the person in the texts. */
export function useAccountField(role: string) {
  const mobile = ref('')
  const wrongAccount = `请输入正确的${role}账号`
  const lookup = shallowRef<{ mobile: string; nickname?: string; fault?: string }>()
  /** Undefined once the account is changed, so that it never seems to confirm another person. */
  const current = computed(() => (lookup.value?.mobile === mobile.value ? lookup.value : undefined))
  const nickname = computed(() => current.value?.nickname ?? '')
  const isComplete = computed(() => mobile.value.length === 11)

  async function search(keyword: string) {
    const { code, msg, data } = await request('user/search', { keyword }, { isReturn: 1 })
    if (keyword !== mobile.value) return
    const user = code === 200 ? data?.data?.[0] : undefined
    const fault = code === 200 ? wrongAccount : msg
    lookup.value = { mobile: keyword, ...(user ? { nickname: user.nickname } : { fault }) }
    if (!user) toast(fault)
  }

  const searches = new Map<string, Promise<void>>()
  /** Joins a lookup of the same account that is under way. */
  async function lookUp() {
    if (!isComplete.value) return toast(wrongAccount)
    const keyword = mobile.value
    const running = searches.get(keyword) ?? search(keyword).finally(() => searches.delete(keyword))
    searches.set(keyword, running)
    await running
  }

  /** Waits for the nickname. It asks by itself, since a tap on a button doesn't blur the field on an iPhone. */
  async function resolve() {
    if (isComplete.value && !nickname.value) await lookUp()
  }

  const fault = computed(() => {
    if (!mobile.value) return `请输入${role}账号`
    return nickname.value ? undefined : (current.value?.fault ?? wrongAccount)
  })

  return reactive({ role, mobile, nickname, fault, lookUp, resolve })
}
