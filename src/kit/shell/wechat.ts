import { CapacitorWechat, type WechatPaymentOptions, type WechatShareOptions } from '@capgo/capacitor-wechat'
import type { PaymentEnd, WechatShare } from '../device'
import { toast } from '../dialogs'
import { isRemote } from '../http'
import { blobAt } from '../localFile'
import type { Asks, Send } from '../native'
import { fitWithin, toJpeg } from '../scalePicture'
import { toDataUrl } from './dataUrl'

const scenes = { weixin: 0, wxpyq: 1 }
const buildOf = (preview?: boolean) => (preview ? 2 : 0)

/** Android passes WeChat's code on, iOS only a message. */
const isCancelled = (error: unknown) =>
  error instanceof Error && (('code' in error && error.code === '-2') || error.message.startsWith('User cancelled'))

/** Undefined: the user cancelled. */
async function inWechat<T>(call: () => Promise<T>): Promise<{ result: T } | undefined> {
  if (!(await CapacitorWechat.isInstalled()).installed) {
    toast('请先安装微信')
    throw new Error('WeChat is not installed')
  }
  try {
    return { result: await call() }
  } catch (error) {
    if (isCancelled(error)) return undefined
    throw error
  }
}

/**
 * WeChat says nothing when the user switches back by hand, so three seconds after the return count as cancelled.
 * Not for a payment: its money may have moved.
 */
async function untilReturn<T>(call: () => Promise<T>) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let giveUp: () => void
  function onVisibilityChange() {
    clearTimeout(timer)
    if (document.visibilityState === 'visible') timer = setTimeout(giveUp, 3000)
  }
  document.addEventListener('visibilitychange', onVisibilityChange)
  try {
    return await Promise.race([inWechat(call), new Promise<undefined>(done => (giveUp = () => done(undefined)))])
  } finally {
    clearTimeout(timer)
    document.removeEventListener('visibilitychange', onVisibilityChange)
  }
}

/** The host's order is WeChat's own record, as JSON text or already parsed. Its keys come in either case. */
function readOrder(order: string | object): WechatPaymentOptions {
  const record: object = typeof order === 'string' ? JSON.parse(order) : order
  const fields = new Map(Object.entries(record).map(([name, value]) => [name.toLowerCase(), String(value)]))
  // A mini program's order names no merchant and is signed over other fields: only the host could turn it into an app's.
  if (fields.has('paysign') && !fields.has('sign')) {
    toast('当前版本暂不支持此项支付，请在微信小程序中完成')
    throw new Error('The order is for a mini program')
  }
  const field = (name: string) => {
    if (!fields.has(name)) throw new Error(`The order has no "${name}"`)
    return fields.get(name)!
  }
  return {
    partnerId: field('partnerid'),
    prepayId: field('prepayid'),
    nonceStr: field('noncestr'),
    timeStamp: field('timestamp'),
    package: field('package'),
    sign: field('sign'),
  }
}

export async function pay(order: string | object): Promise<PaymentEnd> {
  const request = readOrder(order)
  return (await inWechat(() => CapacitorWechat.sendPaymentRequest(request))) ? 'paid' : 'cancelled'
}

export async function logIn() {
  const state = crypto.randomUUID()
  const granted = await untilReturn(() => CapacitorWechat.auth({ scope: 'snsapi_userinfo', state }))
  // Any app can send an answer while the login waits, such as one that logs the user in to a stranger's account.
  if (granted && granted.result.state !== state) throw new Error('The answer belongs to no login of ours')
  return granted && { code: granted.result.code }
}

/** The plugin downloads pictures from the web, but can't read those that only the web view has. */
const readablePicture = async (address: string | undefined) =>
  address && !isRemote(address) ? toDataUrl(await blobAt(address)) : address

/** WeChat refuses a link with a large picture, and the plugin doesn't make it small enough. */
async function thumbnail(address: string) {
  const bitmap = await createImageBitmap(await blobAt(address))
  return toDataUrl((await toJpeg(bitmap, fitWithin(bitmap, 200)).finally(() => bitmap.close()))!)
}

export async function share({ kind, to, title, summary, url, ...content }: WechatShare) {
  const small = kind === 'link' && content.image ? await thumbnail(content.image).catch(() => undefined) : undefined
  const picture = small ?? (await readablePicture(content.image))
  const byKind: Record<WechatShare['kind'], Omit<WechatShareOptions, 'scene'>> = {
    image: { type: 'image', imageUrl: picture },
    link: { type: 'link', link: url, thumbUrl: picture },
    card: {
      type: 'miniprogram',
      imageUrl: picture,
      miniProgramUsername: content.program,
      miniProgramPath: content.path,
      miniProgramType: buildOf(content.preview),
      miniProgramWebPageUrl: url,
    },
  }
  const options = { scene: scenes[to], title, description: summary, ...byKind[kind] }
  return !!(await untilReturn(() => CapacitorWechat.share(options)))
}

export async function openMiniProgram({ id, path: page, preview, entry }: Send<Asks['openMiniProgram']>) {
  // WeChat has no field for an entry type: the mini program finds it in its query.
  const path = entry ? `${page ?? ''}${page?.includes('?') ? '&' : '?'}type=${encodeURIComponent(entry)}` : page
  await untilReturn(() => CapacitorWechat.openMiniProgram({ username: id, path, type: buildOf(preview) }))
}
