import type { PermissionName } from '../device'
import { installed } from '../native'

type Name = PermissionName extends `android.permission.${infer N}` ? N : never

/** The native plugin and the browser's name for each permission. Any other counts as granted. */
const guards: { [N in Name]?: { plugin?: () => Promise<Guard>; browser?: string } } = {
  CAMERA: { plugin: () => camera('camera'), browser: 'camera' },
  READ_EXTERNAL_STORAGE: { plugin: () => camera('photos') },
  WRITE_EXTERNAL_STORAGE: { plugin: () => camera('photos') },
  ACCESS_FINE_LOCATION: { plugin: place, browser: 'geolocation' },
  ACCESS_COARSE_LOCATION: { plugin: place, browser: 'geolocation' },
  READ_CONTACTS: { plugin: contacts },
  WRITE_CONTACTS: { plugin: contacts },
  RECORD_AUDIO: { plugin: microphone, browser: 'microphone' },
}
interface Guard {
  state(): Promise<string>
  request(): Promise<string>
}
async function camera(permission: 'camera' | 'photos'): Promise<Guard> {
  const { Camera } = await import('@capacitor/camera')
  return {
    state: async () => (await Camera.checkPermissions())[permission],
    request: async () => (await Camera.requestPermissions({ permissions: [permission] }))[permission],
  }
}
/**
 * An Android user may allow only a rough position, which is enough. While the phone's location is switched off, the plugin
 * just fails: then the leave isn't what is missing.
 */
async function place(): Promise<Guard> {
  const { Geolocation } = await import('@capacitor/geolocation')
  const ask = () => Geolocation.requestPermissions({ permissions: ['location'] })
  return {
    state: async () => (await Geolocation.checkPermissions().catch(() => undefined))?.coarseLocation ?? 'prompt',
    request: async () => (await ask().catch(() => undefined))?.coarseLocation ?? 'granted',
  }
}
/** The plugin asks for reading and writing together. */
async function contacts(): Promise<Guard> {
  const { Contacts } = await import('@capacitor-community/contacts')
  return {
    state: async () => (await Contacts.checkPermissions()).contacts,
    request: async () => (await Contacts.requestPermissions()).contacts,
  }
}
/** The recorder can't tell a first refusal from a final one: after either, the settings are the way. */
async function microphone(): Promise<Guard> {
  const { VoiceRecorder } = await import('@independo/capacitor-voice-recorder')
  return {
    state: async () => ((await VoiceRecorder.hasAudioRecordingPermission()).value ? 'granted' : 'prompt'),
    request: async () => ((await VoiceRecorder.requestAudioRecordingPermission()).value ? 'granted' : 'denied'),
  }
}

const guardOf = (name: PermissionName) => {
  const { plugin, browser } = guards[name.slice('android.permission.'.length) as Name] ?? {}
  if (installed) return plugin?.()
  return browser ? inBrowser(browser as PermissionDescriptor['name']) : undefined
}
/** A browser prompts by itself at the moment of use. In advance it can only report a permanent denial. */
const inBrowser = (name: PermissionDescriptor['name']): Guard => {
  const state = async () => {
    const found = await navigator.permissions?.query({ name }).catch(() => undefined) // it may not support this name
    return found?.state === 'denied' ? 'denied' : 'granted'
  }
  return { state, request: state }
}
const isGranted = (state: string) => state === 'granted' || state === 'limited'

export async function permissionState(name: PermissionName) {
  const state = (await (await guardOf(name))?.state()) ?? 'granted'
  return isGranted(state) ? 'authorized' : state === 'denied' ? 'denied' : 'undetermined'
}
export async function permission(name: PermissionName) {
  // Android never answers a request for photos, which need no leave there.
  if ((await permissionState(name)) === 'authorized') return 'granted'
  const state = (await (await guardOf(name))?.request()) ?? 'granted'
  return isGranted(state) ? 'granted' : state === 'denied' ? 'deniedAlways' : 'denied'
}
