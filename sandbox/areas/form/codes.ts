/*
 * Builds the addresses behind a form's QR codes and offers some of them for scanning under the key
 * `form`. The forms are looked up inside the callback, so a form added before the call can be the
 * newest.
 */
import { scannableCodes } from '../../services/phone/cards'
import { isExam } from './answers'
import { forms, type Form } from './forms'

/**
 * The inner query is encoded to stay one parameter: `survey?id=41` becomes `survey%3Fid%3D41`.
 */
export const formCode = (source: 'survey' | 'survey_sin' | 'survey_sout', { id }: Form, origin: string) =>
  `${origin}/web/outside?qrcode=${encodeURIComponent(`${source}?id=${id}`)}`

scannableCodes.set('form', () => {
  // Sorts a copy, so the table keeps its order. Among the seeds this is form 41, one day old.
  const newest = forms.all.toSorted((a, b) => b.madeAt - a.madeAt)[0]
  const exam = forms.find(isExam)
  const code = (what: string, source: Parameters<typeof formCode>[0], form: Form | undefined) =>
    form ? [{ label: `${what}: ${form.title}`, text: (origin: string) => formCode(source, form, origin) }] : []
  return [
    ...code('Form', 'survey', newest),
    ...code('Check-in', 'survey_sin', newest),
    ...code('Check-out', 'survey_sout', newest),
    ...code('Exam', 'survey', exam),
  ]
})
