import { useTimeoutFn } from '@vueuse/core'
import { computed, ref, shallowRef } from 'vue'
import { matches } from '@/common/data/matches'
import { im, type Member } from '@/common/im'
import { userIdOf } from '@/common/im/accounts'
import { isOwnId } from '@/common/people/follow'

/** The room's members but for the anchor. A big room is read slowly, a page every five seconds. */
export function useMembers(groupId: () => string) {
  const memberList = shallowRef<Member[]>([])
  const searchedWord = ref('')
  const nextPage = useTimeoutFn(load, 5000, { immediate: false })
  let latest = 0

  async function load(offset: number) {
    const mine = ++latest
    const page = await im.getGroupMemberList({ groupID: groupId(), offset }).catch(() => undefined)
    if (!page || mine !== latest) return
    memberList.value = [...(offset ? memberList.value : []), ...page.memberList]
    if (page.offset) nextPage.start(page.offset)
  }

  function getMemberList() {
    nextPage.stop()
    searchedWord.value = ''
    return load(0)
  }
  function lianmSearch(word: string) {
    if (word) searchedWord.value = word
    else void getMemberList()
  }

  const members = computed(() =>
    memberList.value.filter(
      ({ userID, nick }) => !isOwnId(userIdOf(userID)) && (!searchedWord.value || matches(searchedWord.value, nick)),
    ),
  )
  return { members, getMemberList, lianmSearch }
}
