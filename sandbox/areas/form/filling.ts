/*
 * Serves members who open, fill in and sign a form, and list what they have sent. survey/submit
 * runs in a fixed order: the form must be enabled, the answers must pass checkedAnswers, then the
 * row is stored and, for an exam, marked. Earlier submissions are read back through the user's own
 * rows, and attendance is one row per form and user that check-in adds and check-out completes.
 */
import type { Survey } from '@/areas/form/api'
import { pageOf, type Handlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'
import { dateTime } from '../../core/time'
import { checkedAnswers, isExam, markExam, showAnswers, withoutKey } from './answers'
import { attendances, enabledForm, fillouts, findForm, forms, type Form } from './forms'

/**
 * Templates and forms share this view. A form without a place gets empty strings, and withoutKey
 * keeps the right answers of an exam out of it.
 */
export const showForm = ({
  title,
  intro,
  place,
  fields,
}: Pick<Form, 'title' | 'intro' | 'place' | 'fields'>): Survey => ({
  title,
  intro,
  address: place?.address ?? '',
  latitude: place?.latitude ?? '',
  longitude: place?.longitude ?? '',
  detail: fields.map(withoutKey),
})

/** What the members do with somebody's form. */
export const fillingActions = {
  'survey/detail': ({ id }, { visitor }) => {
    // The owner may still open a disabled form; anyone else, including a visitor who isn't signed
    // in, goes through enabledForm.
    const form = findForm(id)
    return showForm(form.owner === visitor?.id ? form : enabledForm(id))
  },
  'survey/submit': ({ id, detail }, { user }) => {
    const form = enabledForm(id)
    const answers = checkedAnswers(form, detail)
    // Nothing stops a second submission, which becomes another row. markExam copes with that by
    // counting people, not rows.
    fillouts.add({ form: form.id, user: user.id, at: Date.now(), answers })
    return { message: '提交成功，感谢您的参与。', exam: isExam(form) ? markExam(form, user.id, answers) : '' }
  },
  'survey/joinIndex': ({ page, keyword = '' }, { user }) => {
    // Rows whose form is gone give undefined here and drop out, which is what allows
    // `forms.get(form)!` below.
    const rows = fillouts
      .filter(row => row.user === user.id && forms.get(row.form)?.title.includes(keyword))
      .toSorted((a, b) => b.at - a.at)
      .map(({ id, form, at }) => ({ id, survey: { title: forms.get(form)!.title, created_at: dateTime(at) } }))
    return pageOf(rows, page)
  },
  'survey/joinDetail': ({ id }, { user, origin }) => {
    // Another user's id gets the same answer as an unknown one. The form may be disabled by now,
    // since findForm doesn't look at that.
    const fillout = fillouts.find(row => String(row.id) === id && row.user === user.id) ?? refuse('填写记录不存在')
    const form = findForm(String(fillout.form))
    return { survey: showForm(form), fillout: { detail: showAnswers(form, fillout.answers, origin) } }
  },
  'survey/sign': ({ id, type }, { user }) => {
    const form = enabledForm(id)
    const visit = attendances.find(row => row.form === form.id && row.user === user.id)
    // `'0'` checks in and any other type checks out. Check-out needs a form that has it, an
    // earlier check-in and no `outAt` yet.
    if (type === '0') {
      if (visit) refuse('您已签到，请勿重复签到')
      attendances.add({ form: form.id, user: user.id, inAt: Date.now() })
      return null
    }
    if (!form.hasCheckOut) refuse('该活动无需签退')
    if (!visit) return refuse('请先签到')
    if (visit.outAt) refuse('您已签退，请勿重复签退')
    visit.outAt = Date.now()
    return null
  },
} satisfies Partial<Handlers>
