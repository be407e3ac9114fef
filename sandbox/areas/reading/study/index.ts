/*
 * Answers the requests of the study section: the college's items, the companies with their
 * contents, and the download passwords of protected posters. The list handlers filter fixed
 * arrays, shape the rows and hand them to pageOf. Request values arrive as text, so ids and types
 * are compared as strings. What changes at run time is the passwords table, which passwdExtract
 * fills and passwdCheck reads, both through validPassword.
 */
import { pageOf, type Context, type Handlers } from '../../../core/handlers'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { dateOf, day } from '../../../core/time'
import { collegeBanner, items, types } from './college'
import { companies, contents, posters, videoCategories } from './companies'

/** The download passwords that have been extracted, by poster. */
const passwords = table<{ id: number; passwd: string; until: number }>('poster passwords')
/**
 * Expired rows are skipped by their time, so a poster may have an old row beside its current one.
 */
const validPassword = (id: number) => passwords.find(password => password.id === id && password.until > Date.now())
const isAdmin = (user: Person | undefined) => user?.id === 3

const thumbOf = ({ emoji }: { emoji: string }, origin: string) => picture(`pic/${emoji}.png`, origin)
/**
 * Derives an age from the id, so that rows differ without a stored date: content 105 is 5 + 2 = 7
 * days old, company 1 is 3 days old. The date moves along with the clock.
 */
const uploadedAt = ({ id }: { id: number }) => dateOf(Date.now() - ((id % 100) + 2) * day)

/**
 * An id that is absent or written differently, such as 01 for 1, matches no row and is refused.
 * Callers use the result without a check of their own.
 */
const find = <Row extends { id: number }>(rows: Row[], id: string) =>
  rows.find(row => String(row.id) === id) ?? refuse('内容不存在或已下架')

/**
 * Shared by the folder's list and the single poster, so both answer with the same shape. is_admin
 * is 1 only when the poster is protected and the visitor is the administrator; a visitor who isn't
 * signed in gets 0.
 */
function posterOf(poster: (typeof posters)[number], { visitor, origin }: Context) {
  return {
    id: poster.id,
    name: poster.name,
    value: picture(poster.file, origin),
    created_at: uploadedAt(poster),
    need_passwd: poster.isProtected ? 1 : 0,
    is_admin: poster.isProtected && isAdmin(visitor) ? 1 : 0,
  }
}

export const studyActions = {
  'sdxy/collegeHome': (_, { origin }) => ({ poster: picture(collegeBanner, origin), type_list: types }),
  'sdxy/collegeContentIndex': ({ page, type, parent_id = '' }, { origin }) =>
    pageOf(
      items
        .filter(item => String(item.type) === type && String(item.parent ?? '') === parent_id)
        .map(item => {
          const { id, title, source, intro = '' } = item
          return {
            id,
            title,
            source,
            intro,
            type: item.type,
            thumb: thumbOf(item, origin),
            created_at: uploadedAt(item),
          }
        }),
      page,
    ),
  'sdxy/collegeContentShow': ({ content_id }, { origin }) => {
    // An item without files answers with an empty source_value list.
    const item = find(items, content_id)
    const { source, title, files = [] } = item
    return { source, title, thumb: thumbOf(item, origin), source_value: files.map(path => picture(path, origin)) }
  },

  'sdxy/companyIndex': ({ page }, { origin }) =>
    pageOf(
      companies.map(({ id, name, intro, emoji }) => ({ id, name, intro, thumb: thumbOf({ emoji }, origin) })),
      page,
    ),
  'sdxy/companyShow': ({ id }, { origin }) => {
    const { name, banner } = find(companies, id)
    return { name, poster: picture(banner, origin) }
  },
  'sdxy/cateIndex': ({ company_id }, { origin }) => ({
    data: videoCategories
      .filter(({ company }) => String(company) === company_id)
      .map(row => ({ id: row.id, name: row.name, image: thumbOf(row, origin), created_at: uploadedAt(row) })),
  }),
  'sdxy/companyContentIndex': ({ page, company_id, type, cate_id }, { origin }) =>
    pageOf(
      contents
        .filter(({ company, tab }) => String(company) === company_id && String(tab) === type)
        .filter(({ category }) => !cate_id || String(category) === cate_id)
        .map(row => ({
          id: row.id,
          name: row.name,
          thumb: thumbOf(row, origin),
          need_passwd: row.isLocked ? 1 : 0,
          created_at: uploadedAt(row),
        })),
      page,
    ),
  'sdxy/companyContentShow': ({ content_id, page }, context) => {
    // One request serves two shapes: a content with a file answers with its detail, and a poster
    // folder, having none, answers with a page of its posters.
    const content = find(contents, content_id)
    const { id, name, file } = content
    if (file) return { name, thumb: thumbOf(content, context.origin), detail: picture(file, context.origin) }
    const rows = posters.filter(({ folder }) => folder === id).map(poster => posterOf(poster, context))
    return { ...pageOf(rows, page), detail_info: { name } }
  },

  'sdxy/companyContentDetail': ({ id }, context) => posterOf(find(posters, id), context),
  'sdxy/passwdCheck': ({ id, passwd }) => {
    // The poster is looked up first, so an unknown id gets the message of find and not the one
    // about the password.
    const valid = validPassword(find(posters, id).id)
    return valid && valid.passwd === passwd ? null : refuse('下载密码错误或已失效')
  },
  'sdxy/passwdExtract': ({ id }, { user, origin }) => {
    // Comes before the lookup and the new password, so a refused user leaves no row behind.
    if (!isAdmin(user)) refuse('您没有提取密码的权限')
    const poster = find(posters, id)
    // A password still valid is handed out again, so asking twice within a day doesn't replace the
    // one already passed on. A new one has six digits: the sum runs from 100000 to just under
    // 1000000 and is rounded down.
    const { passwd } =
      validPassword(poster.id) ??
      passwords.add({ id: poster.id, passwd: String(Math.floor(1e5 + Math.random() * 9e5)), until: Date.now() + day })
    // Points at the folder and the poster in it; poster 2 gives id=105 and detail_id=2.
    const link = `${origin}/web/html/h5/#/pages/template/school/content?id=${poster.folder}&detail_id=${poster.id}`
    return { name: poster.name, link, passwd, intro: '密码24小时内有效，请勿公开转发' }
  },
} satisfies Partial<Handlers>
