import type { PersonSeed } from '../../core/people'

const names = '杨秀兰 段明 赵小雨 李春梅 董建华 苏晓 何桂芳 王志强 张小茜 施云 马丽 高远'.split(' ')

/** The neighbours who come along to regional activities. */
export const seedPeople: PersonSeed[] = names.map((nickname, at) => ({
  id: 2501 + at,
  nickname,
  face: at % 2 ? 'man' : 'woman',
}))
