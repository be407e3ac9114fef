import { Media } from '@capacitor-community/media'
import { afterEach, expect, test, vi } from 'vitest'
import { phone } from '@/kit/native'
import { save } from '@/kit/shell/save'

vi.mock('@/kit/native', () => ({ installed: true, phone: {} }))
vi.mock('@capacitor-community/media', () => {
  const albums = [{ name: '澄岫视界', identifier: '/another-app/澄岫视界' }]
  return {
    Media: {
      getAlbumsPath: async () => ({ path: '/own' }),
      getAlbums: async () => ({ albums }),
      createAlbum: vi.fn(async ({ name }: { name: string }) => void albums.push({ name, identifier: `/own/${name}` })),
      saveVideo: vi.fn(),
      savePhoto: vi.fn(),
    },
  }
})

afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

function saveOn(platform: typeof phone.platform, type: string, address = 'blob:local/1') {
  phone.platform = platform
  vi.stubGlobal('fetch', async () => new Response(new Blob(['abc'], { type })))
  return save(address)
}

test('on Android, videos and pictures go into the app’s own album, which is created once', async () => {
  await saveOn('android', 'video/mp4')
  await saveOn('android', 'image/png')
  const albumIdentifier = '/own/澄岫视界'
  expect(Media.saveVideo).toHaveBeenCalledExactlyOnceWith({ path: 'data:video/mp4;base64,YWJj', albumIdentifier })
  expect(Media.savePhoto).toHaveBeenCalledExactlyOnceWith({ path: 'data:image/png;base64,YWJj', albumIdentifier })
  expect(Media.createAlbum).toHaveBeenCalledOnce()
})

test('on iOS no album is named', async () => {
  await saveOn('ios', 'video/mp4')
  expect(Media.saveVideo).toHaveBeenCalledExactlyOnceWith({ path: 'data:video/mp4;base64,YWJj' })
})

test('a downloaded video goes to the album by its file’s path, and a picture by its web address', async () => {
  await saveOn('ios', 'video/mp4', `${location.origin}/_capacitor_file_/data/cache/shared/1.mp4`)
  expect(Media.saveVideo).toHaveBeenCalledExactlyOnceWith({ path: 'file:///data/cache/shared/1.mp4' })
  await saveOn('ios', '', 'https://cdn.example/tea.png')
  expect(Media.savePhoto).toHaveBeenCalledExactlyOnceWith({ path: 'https://cdn.example/tea.png' })
})
