import { Media } from '@capacitor-community/media'
import { isRemote } from '../http'
import { phone } from '../native'
import { toDataUrl } from './dataUrl'
import { fileUri } from './files'

const albumName = '澄岫视界'

/** Adds a picture or a video to the album of the phone that the app is installed on. */
export async function addToAlbum(address: string) {
  const { path, isVideo } = await sourceOf(address)
  // Android needs an album. Naming one on iOS would ask for access to all photos, rather than only for adding.
  const options = { path, albumIdentifier: phone.platform === 'android' ? await ownAlbum() : undefined }
  await (isVideo ? Media.saveVideo(options) : Media.savePhoto(options))
}

/** What the plugin can read. */
async function sourceOf(address: string) {
  // Only pictures come by their web address. The plugin needs no leave from their host (CORS).
  if (isRemote(address)) return { path: address }
  const found = await fetch(address)
  if (!found.ok) throw new Error(`"${address}" isn't there`)
  const isVideo = !!found.headers.get('content-type')?.startsWith('video/')
  // As text, a long video would exceed the phone's memory.
  return { path: (isVideo && fileUri(address)) || (await toDataUrl(await found.blob())), isVideo }
}

async function ownAlbum() {
  const { path } = await Media.getAlbumsPath()
  const find = async () =>
    (await Media.getAlbums()).albums.find(({ name, identifier }) => name === albumName && identifier.startsWith(path))
  const album = (await find()) ?? (await Media.createAlbum({ name: albumName }).then(find))
  return album?.identifier
}
