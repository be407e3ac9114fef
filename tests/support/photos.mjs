/**
 * A JPEG like a camera's: soft shapes under a sensor's grain, so that it doesn't compress unrealistically well.
 * @param {import('playwright-core').Page} page
 * @param {number[]} size width and height
 */
export async function makePhoto(page, size) {
  const dataUrl = await page.evaluate(([width, height]) => {
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d')
    const image = context.createImageData(width, height)
    for (let at = 0; at < image.data.length; at += 4) {
      const [x, y] = [(at / 4) % width, Math.floor(at / 4 / width)]
      const light = 128 + 60 * Math.sin(x / 190) * Math.cos(y / 130) + 20 * Math.sin((x + y) / 9) + 11 * Math.random()
      image.data[at] = light
      image.data[at + 1] = light * 0.9
      image.data[at + 2] = light * 0.6
      image.data[at + 3] = 255
    }
    context.putImageData(image, 0, 0)
    return canvas.toDataURL('image/jpeg', 1)
  }, size)
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(dataUrl.split(',')[1], 'base64') }
}

/**
 * Adds photos from the album to the page's first picture field.
 * @param {import('playwright-core').Page} page
 * @param {Awaited<ReturnType<typeof makePhoto>>[]} photos
 */
export async function addPhotos(page, photos) {
  const tiles = page.locator('[data-tile]')
  const before = await tiles.count()
  await page.getByLabel('添加图片').first().click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').click()
  // The simulated phone asks for the permission only the first time. A real click this soon would count as a double tap.
  page
    .getByText('Allow', { exact: true })
    .dispatchEvent('click')
    .catch(() => {})
  await (await chooser).setFiles(photos)
  await tiles.nth(before + photos.length - 1).waitFor()
}
