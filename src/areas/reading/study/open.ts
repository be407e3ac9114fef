import { promiseTimeout } from '@vueuse/core'
import { viewDocument } from '@/common/media/document'
import { useOpening } from '@/common/data/submit'
import { comesToFront } from '@/common/navigation/onTop'
import { accepted, request, type Id } from '@/config/request'
import { previewImages } from '@/kit/device'
import { loading } from '@/kit/dialogs'
import { openPage, usePage } from '@/kit/pages'
import type { StudyItem } from './api'

/** Opens one item at a time, under a mask. */
const useItemOpening = (open: (content_id: Id) => Promise<unknown>) =>
  useOpening((content_id: Id) => open(content_id).finally(loading('请稍后'))).submit

/** Returns the function that opens an item of the study centre, by its `source`. */
export function useOpenStudyItem() {
  const page = usePage()
  const openContent = useItemOpening(async content_id => {
    const data = await accepted(request('sdxy/collegeContentShow', { content_id }, { isReturn: 1 }))
    const addresses = data?.source_value
    if (!addresses?.[0] || !(await comesToFront(page))) return
    if (data.source === 'image') void previewImages(addresses, 0, ['退出'])
    else await viewDocument(addresses[0])
  })

  return function toDetailClick({ id, source, type }: StudyItem) {
    if (source === 'video' || source === 'live_history') return openPage('pages/template/school/schoolVideo', { id })
    if (source === 'dir') return openPage('pages/template/school/schoolContent', { id, type })
    return openContent(id)
  }
}

/** By the text after the last dot, so an address with a query counts as a document. */
export function kindOfFile(address: string) {
  if (/\.(png|jpe?g)$/i.test(address)) return 'picture'
  return /\.(mp4|avi|rmvb|flv|mkv|mov)$/i.test(address) ? 'video' : 'document'
}

/** A company's file; `data` is null if the id names something else. */
export async function readCompanyFile(content_id: Id) {
  const reply = await request('sdxy/companyContentShow', { content_id }, { isReturn: 1 })
  return { ...reply, data: reply.data && 'detail' in reply.data ? reply.data : null }
}

/** Returns the function that opens a company's file, by the ending of its address. */
export function useOpenCompanyFile() {
  const page = usePage()
  return useItemOpening(async id => {
    const data = await accepted(readCompanyFile(id))
    if (!data?.detail || !(await comesToFront(page))) return
    switch (kindOfFile(data.detail)) {
      case 'picture':
        return void previewImages([data.detail])
      case 'video':
        await promiseTimeout(500)
        return page.open('pages/template/school/contentVideo', { id })
      case 'document':
        return viewDocument(data.detail)
    }
  })
}
