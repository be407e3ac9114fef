import { modal } from '@/kit/dialogs'
import { replacePage } from '@/kit/pages'

/** Tells an unverified anchor why not, and offers to replace the page with the verification. */
export async function authToast() {
  const content = '亲，开播失败了~依照《互联网直播服务器管理规定》，请您先完成实名认证后再开播。赶快去进行认证吧~'
  if (await modal({ content, ok: '去认证' })) await replacePage('pages/Live/AnchorAuthentication')
}
