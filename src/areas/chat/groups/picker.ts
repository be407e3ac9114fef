import { computed, reactive, ref } from 'vue'
import { matches } from '@/common/data/matches'
import { ownAccount, type Member } from '@/common/im'
import { useFriendList } from '@/common/im/friendList'

/** A member or a friend. */
export type Candidate = Pick<Member, 'userID' | 'nick' | 'avatar'> &
  Partial<Pick<Member, 'nameCard' | 'role'>> & {
    /** A friend who is in the group already. */
    isMember?: boolean
  }

interface PickerConfig {
  /** Left out: everybody is listed. */
  lists?: (person: Candidate) => boolean
  /** Such a row is marked and can't be chosen. */
  isFixed?: (person: Candidate) => boolean | undefined
  /** Left out: there is no search box. */
  searchIn?: ('nick' | 'nameCard')[]
  /** Left out: a tap is the choice. */
  marks?: 'one' | 'many'
  showsNameCard?: boolean
  /** The chosen people's avatars stand above the list. */
  showsFaces?: boolean
}

const isOther = ({ userID }: Candidate) => userID !== ownAccount()
const isAdmin = ({ role }: Candidate) => role === 'admin'
const isInGroup = ({ isMember }: Candidate) => isMember
const adminPicker: PickerConfig = { searchIn: ['nick', 'nameCard'], marks: 'many', showsNameCard: true }

const pickers = {
  creatGroup: { searchIn: ['nick'], marks: 'many', showsFaces: true },
  addMember: { isFixed: isInGroup, searchIn: ['nick'], marks: 'many', showsFaces: true },
  delMember: { searchIn: ['nick'], marks: 'many', showsNameCard: true },
  addAdmin: { ...adminPicker, lists: ({ role }) => role !== 'owner', isFixed: isAdmin },
  delAdmin: { ...adminPicker, lists: isAdmin },
  mention: { lists: isOther, searchIn: ['nick'], showsNameCard: true },
  searchChatMember: { searchIn: ['nick'] },
  groupUser: { searchIn: ['nick'] },
  groupAssignment: { lists: isOther, marks: 'one' },
  inviteUser: { isFixed: isInGroup, marks: 'many' },
} satisfies Record<string, PickerConfig>

/** A `useRecord` of people. */
export interface People {
  readonly data: Candidate[] | undefined
  readonly failed: boolean
  load: () => unknown
}
export type Picker = ReturnType<typeof usePicker>

/** The state of a `PeoplePicker`. Marks are kept by account, so they outlast a search and a new reading of the people. */
export function usePicker(kind: keyof typeof pickers, people: People) {
  const config: PickerConfig = pickers[kind]
  const keyword = ref('')
  const marked = reactive(new Set<string>())

  const listed = computed(() => (people.data ?? []).filter(person => config.lists?.(person) ?? true))
  const searchList = computed(() => {
    const [word, fields] = [keyword.value, config.searchIn ?? []]
    return word ? listed.value.filter(person => matches(word, ...fields.map(field => person[field]))) : listed.value
  })
  const isFixed = (person: Candidate) => !!config.isFixed?.(person)
  const isChoose = (person: Candidate) => marked.has(person.userID) && !isFixed(person)
  /** In the order of the full list. */
  const chosen = computed(() => listed.value.filter(isChoose))
  const accounts = computed(() => chosen.value.map(({ userID }) => userID))

  function toggle(person: Candidate) {
    if (config.marks === 'one') marked.clear()
    if (!isFixed(person) && !marked.delete(person.userID)) marked.add(person.userID)
  }
  const unmark = (account: string) => void marked.delete(account)

  return reactive({ config, people, keyword, searchList, chosen, accounts, isFixed, isChoose, toggle, unmark })
}

/** The user's friends. With `members` they wait for those, and each says whether they are among them. */
export function useFriends(members?: People): People {
  const friends = useFriendList()
  const data = computed(() => {
    if (members && !members.data) return undefined
    const inGroup = new Set(members?.data?.map(({ userID }) => userID))
    return friends.data?.map(({ profile }) => ({ ...profile, isMember: inGroup.has(profile.userID) }))
  })
  return {
    get data() {
      return data.value
    },
    get failed() {
      return friends.failed || !!members?.failed
    },
    load: () => Promise.all([friends.load(), members?.load()]),
  }
}
