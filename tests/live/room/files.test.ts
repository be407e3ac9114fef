// @vitest-environment node
import { Resvg } from '@resvg/resvg-js'
import jsQR from 'jsqr'
import { expect, test } from 'vitest'
import { app as server } from '../../../sandbox'
import { keepSpreadsheet } from '../../../sandbox/services/cdn/spreadsheets'

test("the host's QR picture can be scanned", async () => {
  const content = 'http://127.0.0.1/web/outside?qrcode=live%3Flive_id%3D2701'
  const reply = await server.request('/api/common/qrcode', { method: 'POST', body: new URLSearchParams({ content }) })
  const picture = `<image href="data:image/png;base64,${(await reply.json()).data}" width="400" height="400"/>`
  const { pixels } = new Resvg(
    `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400">${picture}</svg>`,
  ).render()
  expect(jsQR(new Uint8ClampedArray(pixels), 400, 400)?.data).toBe(content)
})

test('an export is served as a workbook', async () => {
  const reply = await server.request(`/files/${keepSpreadsheet('签到', ['昵称', '次数'], [['团子', 2]])}`)
  expect(reply.headers.get('content-type')).toContain('spreadsheetml')
  expect(await reply.text()).toMatch(/^PK[^]*xl\/worksheets\/sheet1\.xml/)
})
