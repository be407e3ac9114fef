import type { GalleryChange } from '@/areas/activity/gallery/api'
import type { Context, Handlers, Texts } from '../../../core/handlers'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { findActivity } from '../activities'

function checkedChange({ id, type, value }: Texts<GalleryChange>, { user }: Context) {
  const activity = findActivity(id)
  if (!activity.staff.includes(user.id)) refuse('您没有权限修改活动风采')
  const urls = value.split(',')
  if (!['image', 'video'].includes(type) || !urls.every(url => /^https?:\/\//.test(url))) refuse('文件不正确')
  return { activity, list: `${type}s` as const, urls }
}

export const galleryActions = {
  'activity/fileStore': (fields, context) => {
    const { activity, list, urls } = checkedChange(fields, context)
    activity[list] = [...new Set([...urls, ...activity[list]])]
    return null
  },
  'activity/fileDestroy': (fields, context) => {
    const { activity, list, urls } = checkedChange(fields, context)
    activity[list] = activity[list].filter(path => !urls.includes(picture(path, context.origin)))
    return null
  },
} satisfies Partial<Handlers>
