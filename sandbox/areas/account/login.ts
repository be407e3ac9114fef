import { checkCode, findKey, issueKey, sendCode, spendKey } from '../../core/codes'
import type { Handlers } from '../../core/handlers'
import { byAccount, logIn, accountField, people, registerUser } from '../../core/people'
import { refuse } from '../../core/refuse'

const checkPassword = (text: string) => /^.{6,18}$/.test(text) || refuse('密码为6到18位')

/** Sends a verification code, unless the account can't use one for this event. */
function codeFor(account: string, event: string) {
  const owner = byAccount(account)
  if (event === 'resetpwd' && !owner) refuse('该账号尚未注册')
  if (event === 'changemobile' && owner) refuse('该手机号已被使用')
  if (event === 'changeemail' && owner) refuse('该邮箱已被使用')
  return sendCode(account, event)
}

export const loginActions = {
  'User/registerLogin': ({ mobile: account, captcha, password, jump_key }, { origin }) => {
    checkCode(account, 'registerLogin', captcha)
    const key = jump_key === undefined ? undefined : findKey(jump_key, 'wechat', 'old account')
    const old = key?.proves === 'old account' ? people.get(key.ref) : undefined
    const known = byAccount(account)
    if (old && known && known !== old) refuse('该账号已被其他用户使用')
    if (key?.proves === 'wechat' && known?.wechat) refuse('该账号已绑定其他微信')
    if (!(old ?? known)?.password) checkPassword(password ?? refuse('新用户请先设置密码', 10009))
    const user = old ?? known ?? registerUser(account)
    user.password ||= password!
    if (old) Object.assign(old, { old: false, ...accountField(account) })
    else if (key) user.wechat = key.ref
    if (key) spendKey(key)
    return { userinfo: logIn(user, origin) }
  },
  'User/login': ({ account, password }, { origin }) => {
    const user = byAccount(account)
    if (!user?.password || user.password !== password) return refuse('账号或密码不正确')
    if (user.old) refuse('请先绑定账号', 10012, { third_id: issueKey('old account', user.id) })
    return { userinfo: logIn(user, origin) }
  },
  'user/wechatLogin': ({ code }, { origin }) => {
    const user = people.find(({ wechat }) => wechat === (code || refuse('微信授权已失效')))
    return user ? { userinfo: logIn(user, origin) } : { jump: 'bind_mobile', jump_key: issueKey('wechat', code) }
  },
  'User/resetpwd': ({ mobile: account, captcha, newpassword }) => {
    checkCode(account, 'resetpwd', captcha)
    checkPassword(newpassword)
    const user = byAccount(account) ?? refuse('该账号尚未注册')
    user.password = newpassword
    return null
  },
  'getui/update': ({ cid }, { user }) => {
    user.pushId = cid
    return null
  },
  'Sms/send': ({ mobile, event }) => codeFor(mobile, event),
  'ems/send': ({ email, event }) => codeFor(email, event),
  'Sms/check': ({ mobile, event, captcha }) => {
    checkCode(mobile, event, captcha)
    return null
  },
  'ems/check': ({ email, event, captcha }) => {
    checkCode(email, event, captcha)
    return null
  },
} satisfies Partial<Handlers>
