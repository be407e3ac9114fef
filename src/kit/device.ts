import { computed, ref } from 'vue'
import { phone } from './native'

/*
 * The phone's functions. Each asks the native shell, and falls back to the browser where it can. They resolve to
 * `undefined` when the user cancels, and reject only when the phone fails.
 */

export type PermissionName = `android.permission.${
  | 'CAMERA'
  | 'READ_EXTERNAL_STORAGE'
  | 'WRITE_EXTERNAL_STORAGE'
  | 'ACCESS_COARSE_LOCATION'
  | 'ACCESS_FINE_LOCATION'
  | 'READ_CONTACTS'
  | 'WRITE_CONTACTS'
  | 'RECORD_AUDIO'
  | 'CALL_PHONE'}`
/** A file that was picked; `path` also serves as a picture's source and as a query value. */
export interface LocalFile {
  path: string
  name: string
  size: number
  type: string
}
export interface ImageChoice {
  /** Left out: the phone offers both. */
  source?: 'camera' | 'album'
  count?: number
  /** The user cuts each picture to this shape (width ÷ height). */
  crop?: number
  /** The longer side is at most 1,920 px. */
  compressed?: boolean
}
/** A recording of another length is refused with a toast. */
export interface RecordingLimits {
  minSeconds?: number
  maxSeconds?: number
}
/** In gcj02, like all positions in the app. */
export interface Position {
  latitude: number
  longitude: number
}
export interface Place extends Position {
  name?: string
  address?: string
}
/** "unavailable": it couldn't be downloaded; "unsupported": nothing on the phone opens it. */
export type DocumentResult = 'opened' | 'unavailable' | 'unsupported'
/** The indices of the chosen menu entry and of the picture that was pressed. */
export interface PreviewChoice {
  entry: number
  at: number
}
export type PaymentEnd = 'paid' | 'failed' | 'cancelled'
/** To a chat ("weixin") or to the moments ("wxpyq"): a mini-program card, a picture or a web link. */
export interface WechatShare {
  kind: 'card' | 'image' | 'link'
  to: 'weixin' | 'wxpyq'
  title?: string
  summary?: string
  /** A URL or a local path. */
  image?: string
  /** The mini program's page. */
  path?: string
  url?: string
  /** For a card: the mini program that it opens. */
  program?: string
  /** For a card: it opens the mini program's preview build. */
  preview?: boolean
}
export interface MiniProgramOptions {
  /** Opens the mini program's preview build instead of the released one. */
  preview?: boolean
  /** Tells the mini program how it was entered. The values are its own. */
  entry?: string
}
/** What the system's share sheet offers to other apps. */
export interface SystemShare {
  title?: string
  text?: string
  url?: string
  file?: LocalFile
}

/** An entry of the phone's contacts. */
export interface Contact {
  name?: string
  phones: string[]
}

export interface FaceCheckOptions {
  /** What the user is asked to do, in this order. */
  liveActionArray: string[]
  bgColor: string
  textColor: string
  isSound: boolean
  AutoClip: boolean
  isBackCamera: boolean
}
export interface FaceCheckResult {
  /** `"OK"` with its double quotes: a living face was seen. */
  FaceStatusEnum: string
  base64ImageMap?: Record<string, string>
}

declare module './native' {
  interface Asks {
    permissionState: { send: { name: PermissionName }; reply: 'authorized' | 'denied' | 'undetermined' }
    permission: { send: { name: PermissionName }; reply: 'granted' | 'denied' | 'deniedAlways' }
    openSettings: {}
    scan: { reply: string | undefined }
    position: { reply: Place }
    choosePlace: { send: { near?: Place }; reply: Place | undefined }
    showPlace: { send: Place }
    call: { send: { number: string } }
    sms: { send: { numbers: string[]; text: string } }
    lacksContacts: { reply: boolean }
    contact: { reply: Contact | undefined }
    /** The reply is the new contact's id. */
    addContact: { send: { name: string; mobile: string }; reply: string }
    saveToAlbum: { send: { path: string } }
    notify: { send: { title: string; content: string; payload: unknown } }
    removeNotices: {}
    pushId: { reply: string }
    speak: { send: { text: string } }
    restart: {}
    quit: {}
    pay: { send: { provider: 'wxpay' | 'alipay'; order: string }; reply: PaymentEnd }
    wechatLogin: { reply: { code: string } | undefined }
    wechatShare: { send: WechatShare; reply: boolean }
    systemShare: { send: SystemShare; reply: boolean }
    openMiniProgram: { send: { id: string; path?: string } & MiniProgramOptions }
    launchApp: { send: { packageName: string }; reply: boolean }
    /**
     * Downloads a package and passes it to the system installer, which verifies its signature. `onProgress` gets 0 to
     * 1. True if it was installed; undefined if the browser has taken over.
     */
    install: { send: { url: string; onProgress: (part: number) => void }; reply: boolean | undefined }
    choose: {
      send: ImageChoice & { accept: string } & RecordingLimits
      reply: LocalFile[]
    }
    /** `menus` has a menu for each picture in place of `menu`; null leaves the phone's own. */
    preview: {
      send: { images: string[]; at: number; menu?: string[]; menus?: (string[] | null)[] }
      reply: PreviewChoice | undefined
    }
    sound: { send: { src: string } }
    startPlayback: { send: { src: string } }
    stopPlayback: {}
    startRecording: {}
    stopRecording: { reply: LocalFile }
    openDocument: { send: { url: string; name?: string }; reply: DocumentResult }
    keepFile: { send: { file: LocalFile; folder: string }; reply: string }
    openKeptFile: { send: { path: string }; reply: DocumentResult }
    removeKeptFile: { send: { path: string } }
    removeFiles: {}
    captureScreen: { reply: MediaStream | undefined }
    keepScreenOn: { send: { on: boolean } }
    /** Only a shell can float a stream over other apps. An empty address hides it; a tap on it opens the app. */
    floatVideo: { send: { src: string } }
    lacksOverlayPermission: { reply: boolean }
    openOverlaySettings: {}
    /** Only a shell can tell a living face from a photo. */
    faceCheck: { send: FaceCheckOptions; reply: FaceCheckResult | undefined }
    copy: { send: { text: string } }
  }
}

export const permissionState = (name: PermissionName) => phone.ask('permissionState', { name })
/** Pages call `requestPermissions` instead, which explains why. */
export const askPermission = (name: PermissionName) => phone.ask('permission', { name })
/**
 * Opens the app's page in the system settings, where a denied permission can be granted. False where that isn't possible;
 * the user has then been told to go there himself.
 */
export const openSettings = () =>
  phone.ask('openSettings', {}).then(
    () => true,
    () => false,
  )
const scanners = ref(0)
/** The scanner has the phone's camera. */
export const isScanning = computed(() => scanners.value > 0)
export function scanCode() {
  scanners.value++
  return phone.ask('scan', {}).finally(() => void scanners.value--)
}
export const currentPosition = () => phone.ask('position', {})
export const choosePlace = (near?: Place) => phone.ask('choosePlace', { near })
export const showPlace = (place: Place) => phone.ask('showPlace', place)
export const callNumber = (number: string) => phone.ask('call', { number })
/** Opens the phone's SMS composer; the user sends from there. */
export const composeSms = (numbers: string[], text = '') => phone.ask('sms', { numbers, text })
/** True where the app can't reach any contacts, as in a browser. */
export const lacksContacts = () => phone.ask('lacksContacts', {})
export const chooseContact = () => phone.ask('contact', {})
export const addContact = (name: string, mobile: string) => phone.ask('addContact', { name, mobile })
export const saveToAlbum = (path: string) => phone.ask('saveToAlbum', { path })
/** Shows a local notification. A tap on it arrives through `onPush`. */
export const notify = (title: string, content: string, payload: unknown) =>
  phone.ask('notify', { title, content, payload })
/** Clears the phone's list of notices, also of pushes, which show names, texts and amounts. */
export const removeNotices = () => phone.ask('removeNotices', {})
/** This phone's id at the push service. */
export const pushId = () => phone.ask('pushId', {})
export const speakText = (text: string) => phone.ask('speak', { text })
export const restartApp = () => phone.ask('restart', {})
export const quitApp = () => phone.ask('quit', {})
/** Opens the provider's app with the host's order string. Resolves when the user returns. */
export const payOnPlatform = (provider: 'wxpay' | 'alipay', order: string) => phone.ask('pay', { provider, order })
export const wechatLogin = () => phone.ask('wechatLogin', {})
/** True if it was sent. */
export const shareToWechat = (share: WechatShare) => phone.ask('wechatShare', share)
/** Opens the system's share sheet; false if it was closed. Without one, a file is downloaded and a text is copied. */
export const shareWithSystem = (share: SystemShare) => phone.ask('systemShare', share)
export const openMiniProgram = (id: string, path?: string, options: MiniProgramOptions = {}) =>
  phone.ask('openMiniProgram', { id, path, ...options })
/** Starts another app by its Android package name. False: it isn't installed, or the phone has no such names. */
export const launchApp = (packageName: string) => phone.ask('launchApp', { packageName })

export type PushEvent = { type: 'receive'; data: { content: string } } | { type: 'click'; data: { payload?: unknown } }
/** Listens to pushes for the life of the app. */
export const onPush = (hear: (event: PushEvent) => unknown) => phone.onPush(hear)

export const chooseImages = (how: ImageChoice) => phone.ask('choose', { accept: 'image/*', ...how })
export const chooseVideo = async (how: { source: 'camera' | 'album' } & RecordingLimits) =>
  (await phone.ask('choose', { accept: 'video/*', ...how }))[0]
export const chooseFiles = (how: { count?: number; accept?: string } = {}) =>
  phone.ask('choose', { accept: '*/*', ...how })
/**
 * Full screen, with swiping and zoom. A long press offers `menu` in place of the phone's own; a choice from it closes
 * the viewer. A function names the menu picture by picture.
 */
export const previewImages = (images: string[], at = 0, menu?: string[] | ((index: number) => string[] | undefined)) =>
  phone.ask('preview', {
    images,
    at,
    ...(typeof menu === 'function' ? { menus: images.map((_, index) => menu(index) ?? null) } : menu && { menu }),
  })
/** Settles when the sound has ended. */
export const playSound = (src: string) => phone.ask('sound', { src })

const voices = ref(0)
const endVoice = () => void voices.value--
/** A voice is being played or recorded, which any other sound would spoil. */
export const isVoiceOn = computed(() => voices.value > 0)
/** Plays one sound in place of the last. Settles when it has ended or was stopped. */
export function startPlayback(src: string) {
  voices.value++
  return phone.ask('startPlayback', { src }).finally(endVoice)
}
export const stopPlayback = () => phone.ask('stopPlayback', {})
/** Settles once the microphone records: AAC on a phone, the browser's own format elsewhere. What plays would be heard on it. */
export function startRecording() {
  stopPlayback().catch(() => {})
  voices.value++
  return phone.ask('startRecording', {}).catch(error => {
    endVoice()
    throw error
  })
}
export const stopRecording = () => phone.ask('stopRecording', {}).finally(endVoice)

/** In the phone's document viewer; a browser saves the file under `name`. */
export const openDocument = (url: string, name?: string) => phone.ask('openDocument', { url, name })
/** Stores a file under its name among the app's own, where it outlives a restart. Returns its full path. */
export const keepFile = (file: LocalFile, folder: string) => phone.ask('keepFile', { file, folder })
export const openKeptFile = (path: string) => phone.ask('openKeptFile', { path })
export const removeKeptFile = (path: string) => phone.ask('removeKeptFile', { path })
/** Deletes every file that was kept, opened or shared. */
export const removeFiles = () => phone.ask('removeFiles', {})
/** The screen with its sound. */
export const captureScreen = () => phone.ask('captureScreen', {})
/** Pages call `useKeepAwake` instead. */
export const keepScreenOn = (on: boolean) => phone.ask('keepScreenOn', { on })
export const copyText = (text: string) => phone.ask('copy', { text })
/** Plays an HLS stream in a window over other apps; an empty address hides it. */
export const floatVideo = (src: string) => phone.ask('floatVideo', { src })
/** True if the shell could float a stream, but the user hasn't allowed it to draw over other apps. */
export const lacksOverlayPermission = () => phone.ask('lacksOverlayPermission', {})
export const openOverlaySettings = () => phone.ask('openOverlaySettings', {})
export const checkFace = (options: FaceCheckOptions) => phone.ask('faceCheck', options)
