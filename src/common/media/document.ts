import { openDocument, type DocumentResult } from '@/kit/device'
import { isWebAddress } from '../navigation/link'

const opening = new Map<string, Promise<DocumentResult>>()

/** Hands a file to the phone's document viewer, once however often it is tapped while it downloads. Never rejects. */
export async function viewDocument(url: string, name?: string): Promise<DocumentResult> {
  if (!isWebAddress(url)) return 'unavailable'
  const result = opening.get(url) ?? openDocument(url, name).catch(() => 'unsupported' as const)
  opening.set(url, result)
  return result.finally(() => opening.delete(url))
}
