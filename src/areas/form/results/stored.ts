import { isText, isTextOrNumber, listOf, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { ExamResult } from '../api'

const examShape = recordWith({
  score: isTextOrNumber,
  exam_detail: optional(listOf(recordWith())),
})

/** What the host said to the last form that was sent. */
export const storedMessage = () => storage.get('formResult', recordWith({ message: isText }))?.message

export const storedExam = (): ExamResult | undefined =>
  storage.get('formResult', recordWith({ exam: examShape }))?.exam || undefined
