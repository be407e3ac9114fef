import { useSubmit } from '@/common/data/submit'
import { downloadFile, releaseFile } from '@/common/media/download'
import { comesToFront } from '@/common/navigation/onTop'
import { accepted, request, type Id } from '@/config/request'
import { shareWithSystem } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { StockFilter } from './api'

const failure = '导出失败'

/** The last part of an address's path; undefined where it can't be read. */
function fileName(address: string) {
  try {
    return decodeURIComponent(new URL(address).pathname.split('/').at(-1)!)
  } catch {
    return undefined
  }
}

/** Has the host build a spreadsheet, and offers it in the system's share sheet. */
export function useStockExport() {
  const page = usePage()

  async function fetchFile(filter: StockFilter, types: Id[]) {
    const data = await accepted(request('goods_stock_stat/export', { ...filter, type: types.join() }))
    const file = data?.file_url ? await downloadFile(data.file_url, fileName(data.file_url)) : undefined
    if (!file) toast(failure)
    return file
  }

  return useSubmit(
    async (filter: StockFilter, types: Id[]) => {
      const file = await fetchFile(filter, types).finally(loading('下载中'))
      if (!file) return
      if (await comesToFront(page)) await shareWithSystem({ file }).catch(() => toast(failure))
      releaseFile(file.path)
    },
    { lost: failure },
  )
}
