import { findArticle } from './articles'
import { uploadedPath } from '../app/uploads'
import { pushProfile } from '../../services/chat/friends'
import { pageOf, type Handlers } from '../../core/handlers'
import '../../services/cdn/landscapes'
import { memory, table } from '../../core/tables'
import { logOut, people, picture, type Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { regionPath } from '../../core/regions'

/** Profile fields and preferences that the login doesn't need. */
interface Profile {
  id: number
  gender: 0 | 1 | 2
  birthday: string
  push: 0 | 1
}
const profiles = table<Profile>('profiles', () => [{ id: 1, gender: 2, birthday: '1992-04-18', push: 1 }])
export const profileOf = ({ id }: Person) => profiles.get(id) ?? profiles.add({ id, gender: 1, birthday: '', push: 1 })

const changes: Record<string, (user: Person, value: string) => void> = {
  nickname: (user, value) => (user.nickname = value || refuse('昵称不能为空')),
  gender: (user, value) => (profileOf(user).gender = value === '1' ? 1 : 0),
  birthday: (user, value) =>
    (profileOf(user).birthday = Date.parse(value) <= Date.now() ? value : refuse('生日格式不正确')),
  img_key: (user, value) => (user.avatar = uploadedPath(value, user)),
}

/** The newest released app version. */
export const release = memory('release', () => ({ newest: '2.2.60' }))

export const settingsActions = {
  'User/getUserInfo': (_, { user, origin }) => ({
    user: {
      avatar: picture(user.avatar, origin),
      nickname: user.nickname,
      gender: profileOf(user).gender,
      birthday: profileOf(user).birthday,
    },
    user_final_address: user.region ? regionPath(user.region).join(' - ') : '',
  }),
  'User/profile': (sent, { user }) => {
    for (const [name, value] of Object.entries(sent)) changes[name]?.(user, value)
    pushProfile(user)
    return null
  },
  'user/settingUpdate': ({ push }, { user }) => {
    profileOf(user).push = push === '1' ? 1 : 0
    return null
  },
  'user/logout': (_, { visitor, token }) => {
    if (!visitor) refuse('请先登录', 401)
    logOut(token)
    return null
  },
  // Identified by push id, not by token: the login may have ended already.
  'getui/unbind': ({ cid }) => {
    for (const person of people.filter(({ pushId }) => cid && pushId === cid)) person.pushId = undefined
    return null
  },
  'article/getArticleList': ({ page }) => {
    const found = ['protocol_2', 'privacypolicy', 'protocol_1'].map(mark => findArticle({ mark }))
    return pageOf(
      found.map(({ id, title, mark }) => ({ id, title, mark })),
      page,
    )
  },
  'Version/getVersion': ({ version }) => {
    const { newest } = release()
    return {
      is_update: newest.replaceAll('.', '') !== version,
      update_package: {
        newversion: newest,
        content: ['修复若干问题'],
        package_file: 'https://example.com/app.apk',
        enforce: false,
      },
    }
  },
} satisfies Partial<Handlers>
