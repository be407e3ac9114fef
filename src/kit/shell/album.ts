import { Media } from '@capacitor-community/media'
import { phone } from '../native'
import { toDataUrl } from './dataUrl'

const albumName = '澄岫视界'

/** Adds a picture or a video to the album of the phone that the app is installed on. */
export async function addToAlbum(blob: Blob) {
  // Android needs an album. Naming one on iOS would ask for access to all photos, rather than only for adding.
  const albumIdentifier = phone.platform === 'android' ? await ownAlbum() : undefined
  const options = { path: await toDataUrl(blob), albumIdentifier }
  await (blob.type.startsWith('video/') ? Media.saveVideo(options) : Media.savePhoto(options))
}

async function ownAlbum() {
  const { path } = await Media.getAlbumsPath()
  const find = async () =>
    (await Media.getAlbums()).albums.find(({ name, identifier }) => name === albumName && identifier.startsWith(path))
  const album = (await find()) ?? (await Media.createAlbum({ name: albumName }).then(find))
  return album?.identifier
}
