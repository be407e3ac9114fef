import { request, type Id } from '@/config/request'
import { session } from '@/config/session'
import { modal, toast } from '@/kit/dialogs'

export const isOwnId = (id: Id | undefined) => !!session.user && String(id) === String(session.user.id)

/** True if the host agreed. A refusal is toasted only with `silent: false`. */
export async function addFocus(id: Id, { silent = true } = {}) {
  const { code, msg } = await request('video/addFocus', { id }, { isReturn: 1 })
  if (code === 200) toast('关注成功')
  else if (!silent) toast(msg)
  return code === 200
}

/** Asks first. True if the user is no longer followed. */
export async function cancelFocus(id: Id, { silent = true } = {}) {
  if (!(await modal({ title: '提示', content: '确定不再关注此人？' }))) return false
  const { code, msg } = await request('video/cancelFocus', { id }, { isReturn: 1 })
  if (code !== 200 && !silent) toast(msg)
  return code === 200
}
