import type { KeptExport } from '@/common/media/spreadsheet'

declare module '@/kit/storage' {
  interface Stored {
    formExcel: KeptExport[]
  }
}
