import { toast } from '@/kit/dialogs'

/** False for an empty field, which the user is told. */
export function checkKeyword(keyword: string) {
  if (!keyword) toast('请输入搜索内容')
  return !!keyword
}
