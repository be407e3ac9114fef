import { usePagedList, type ListReply } from '@/common/data/list'
import { maskFirstPage } from '../masks'

/** A list of the study centre's home or of a company. */
export const useMaskedList = <Row>(ask: (page: number) => Promise<ListReply<Row>>) =>
  usePagedList<Row>(page => maskFirstPage(page, ask(page), 500), { once: true })

export const uploadedAt = ({ created_at }: { created_at: string }) => `上传时间：${created_at}`

export const needsPassword = ({ need_passwd }: { need_passwd?: number }) => need_passwd === 1
