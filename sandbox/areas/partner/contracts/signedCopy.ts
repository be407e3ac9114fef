/*
 * Makes the signed copy of a contract as a PDF when its address is fetched. The address is built
 * from the signature's `fileKey`, and the fetch handler finds the signature by building the same
 * path for the stored ones. The document is then written from the contract and the signature.
 */
import { people, picture } from '../../../core/people'
import { dateTime } from '../../../core/time'
import { madeOnFetch } from '../../../services/cdn'
import { rasterise } from '../../../services/cdn/raster'
import { findContract } from './contracts'
import { sheetOf, sheetSize, sheetsOf } from './sheets'
import { signatures, type StoredSignature } from './signatures'

const folder = 'signed-contracts'
const pathOf = ({ fileKey }: StoredSignature) => `${folder}/${fileKey}.pdf`
export const signedCopyUrl = (signature: StoredSignature, origin: string) => picture(pathOf(signature), origin)

/** The contract's sheets and one with the signature. The PDF's own fonts have no Chinese, so all text is pictures. */
async function writePdf({ contract: id, user, at, writings, realname }: StoredSignature) {
  const { PDFDocument } = await import('pdf-lib')
  const contract = findContract(id)
  // Written fields are drawn below this page's text, so the text only announces them.
  const signer = writings ? '手写签名如下' : (realname ?? people.get(user)!.nickname)
  const lastSheet = sheetOf('签署页', [
    ['甲方', contract.party],
    ['签署时间', dateTime(at)],
    ['乙方', signer],
  ])
  const { width, height } = sheetSize
  // Rasterised at 1.5 times the page width, 892.5 for 595, and later drawn at page size, which
  // keeps the text sharper. `Promise.all` keeps the pages in order.
  const sheets = await Promise.all(
    [...sheetsOf(contract), lastSheet].map(svg => rasterise(svg, { fitTo: { mode: 'width', value: width * 1.5 } })),
  )

  const pdf = await PDFDocument.create()
  pdf.setTitle(contract.name)
  pdf.setAuthor(realname ?? people.get(user)!.nickname)
  for (const sheet of sheets) pdf.addPage([width, height]).drawImage(await pdf.embedPng(sheet), { width, height })

  // PDF coordinates run upwards from the bottom. The signature page's last text has its baseline
  // 400 below the top, so the writings start 420 below it, at 842 - 420 = 422.
  let y = height - 420
  for (const writing of Object.values(writings ?? {})) {
    const image = await pdf.embedPng(writing)
    const size = image.scaleToFit(width - 112, 120)
    // An image is placed by its lower edge, so its height comes off first. Three images of the
    // full height of 120 land at 292, 162 and 32, still on the page.
    y -= size.height + 10
    pdf
      .getPages()
      .at(-1)!
      .drawImage(image, { x: 56, y, ...size })
  }
  return pdf.save()
}

madeOnFetch.set(folder, async path => {
  const signature = signatures.find(signature => pathOf(signature) === path)
  return signature && { type: 'application/pdf', bytes: await writePdf(signature) }
})
