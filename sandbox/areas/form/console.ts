/*
 * Handles what an organiser asks for: browsing templates, copying one into a form of his own, then
 * listing, switching, exporting, illustrating or deleting that form. Handlers that take the id of
 * an existing form pass it through ownForm first, so a missing form or another person's form is
 * refused before anything is read or changed. Exports turn rows into a spreadsheet and return its
 * address, and the gallery handlers leave their checks to the gallery functions.
 */
import { pageOf, type Context, type Handlers } from '../../core/handlers'
import { people, picture } from '../../core/people'
import { refuse } from '../../core/refuse'
import { dateTime } from '../../core/time'
import { keepSpreadsheet } from '../../services/cdn/spreadsheets'
import { isExam, scoreOf, showAnswers } from './answers'
import { formCode } from './codes'
import { showForm } from './filling'
import { attendances, fillouts, forms, newForm, ownForm, type Form } from './forms'
import { addToGallery, removeFromGallery, showGallery } from './gallery'
import { templates } from './templates'

const findTemplate = (id: string) => templates.get(id) ?? refuse('模板不存在')
const answersTo = (form: Form) => fillouts.filter(row => row.form === form.id)
const nickname = (user: number) => people.get(user)?.nickname ?? ''

/**
 * Makes both the enable and the disable handler. The flag is set on the form itself, and
 * enabledForm reads it when members open, submit or sign.
 */
const switchTo =
  (isEnabled: boolean) =>
  ({ id }: { id: string }, { user }: Context) => {
    ownForm(id, user).isEnabled = isEnabled
    return null
  }

/** What an organiser does with the templates and his own forms. */
export const consoleActions = {
  'survey/tplIndex': ({ page }, { origin }) =>
    pageOf(
      templates.all.map(({ id, title, icon }) => ({ id, title, image: picture(`pic/${icon}.png`, origin) })),
      page,
      6,
    ),
  'survey/tplDetail': ({ id }) => showForm(findTemplate(id)),
  'survey/tplCopy': ({ id, title = '', intro = '', address, latitude, longitude }, { user }) => {
    // The template is looked up first, so an unknown id is refused before the title is checked.
    // newForm takes this array as it is, without copying the fields.
    const { fields } = findTemplate(id)
    if (!title.trim()) refuse('活动标题不能为空')
    if (title.length > 60) refuse('活动标题不能超过60个字')
    // Reached after the title checks, so a refused copy leaves no form behind. Without an address
    // the form has no place, whatever the coordinates say.
    forms.add({
      ...newForm(user.id, title, intro, fields),
      place: address ? { address, latitude, longitude } : undefined,
    })
    return null
  },
  'survey/createIndex': ({ page, keyword = '' }, { user, origin }) => {
    // An empty keyword is part of any title and so lists all of the user's forms, newest first.
    const rows = forms
      .filter(form => form.owner === user.id && form.title.includes(keyword))
      .toSorted((a, b) => b.madeAt - a.madeAt)
      .map(form => ({
        id: form.id,
        title: form.title,
        created_at: dateTime(form.madeAt),
        fillout_count: answersTo(form).length,
        status: Number(form.isEnabled),
        qrcode: formCode('survey', form, origin),
      }))
    return pageOf(rows, page)
  },
  'survey/enable': switchTo(true),
  'survey/disable': switchTo(false),
  'survey/del': ({ id }, { user }) => {
    // Takes away the form alone. Answers that still point to it are skipped by survey/joinIndex
    // and refused by survey/joinDetail.
    forms.remove(ownForm(id, user))
    return null
  },
  'survey/download': ({ id }, { user, origin }) => {
    const form = ownForm(id, user)
    // The header and the rows must gain their columns in step: author, time, one per field, and a
    // score for exams alone.
    const head = ['填写人', '填写时间', ...form.fields.map(({ title }) => title), ...(isExam(form) ? ['得分'] : [])]
    // Lists become one cell without their empty parts: 普洱 and 白茶 give `普洱、白茶`, and an area left
    // blank gives an empty cell.
    const rows = answersTo(form).map(({ user: author, at, answers }) => [
      nickname(author),
      dateTime(at),
      ...showAnswers(form, answers, origin).map(answer => [answer].flat().filter(Boolean).join('、')),
      ...(isExam(form) ? [scoreOf(form, answers)] : []),
    ])
    return { download_url: picture(keepSpreadsheet('answers', head, rows), origin) }
  },
  'survey/signDown': ({ id }, { user, origin }) => {
    const form = ownForm(id, user)
    const rows = attendances
      .filter(visit => visit.form === form.id)
      .map(visit => [
        nickname(visit.user),
        people.get(visit.user)?.mobile ?? '',
        dateTime(visit.inAt),
        dateTime(visit.outAt),
      ])
    const path = keepSpreadsheet('attendance', ['昵称', '手机号', '签到时间', '签退时间'], rows)
    return { download_url: picture(path, origin) }
  },
  'survey/createDetail': ({ id }, { user, origin }) => {
    const form = ownForm(id, user)
    // The check-out code is an empty string when the form has no check-out, matching the refusal
    // in survey/sign.
    return {
      signin_qrcode: formCode('survey_sin', form, origin),
      signout_qrcode: form.hasCheckOut ? formCode('survey_sout', form, origin) : '',
      ...showGallery(form, origin),
    }
  },
  'survey/createFileUp': ({ id, type, value }, { user }) => addToGallery(ownForm(id, user), type, JSON.parse(value)),
  'survey/createFileDel': ({ id, type, value }, { user, origin }) =>
    removeFromGallery(ownForm(id, user), type, value, origin),
} satisfies Partial<Handlers>
