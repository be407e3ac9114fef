/*
 * Lists sample visits to the form pages: the route, the number of the person who opens it, the
 * query and what is stored beforehand. The result pages get a ready-made `formResult`, so no form
 * has to be submitted first.
 */
import type { PageSample } from '../../core/pages'
import { examFields } from './templates'

const as = '13800000001'

/**
 * These numbers must agree with each other and with the exam seeds. One of two green teas earns 0,
 * so four of five are right: 4 * 20 = 80. Of the three seeded people one has 100, hence rank 2 of
 * 4.
 */
function examResult() {
  const answers = ['木兮', '云南', ['龙井'], '85℃', '陆羽', '一苦二甜三回味', []]
  const marks = [null, 1, 0, 1, 1, 1, null]
  const exam_detail = examFields().map((field, at) => ({ ...field, fill_answer: answers[at], is_right: marks[at] }))
  return { exam: { score: 80, rank: 2, exam_count: 5, total_score: 100, join_count: 4, exam_detail } }
}

/**
 * The work log pages use another number, the one that the seeded answers give for user 3, whom
 * keepsWorkLog admits.
 */
export const pages: PageSample[] = [
  { route: 'pages/form/form', as, query: { id: 41 } },
  { route: 'pages/form/form', as, query: { id: 32 } },
  {
    route: 'pages/form/result',
    as,
    query: { id: 12, t: '有奖问卷' },
    stored: { formResult: { message: '提交成功，感谢您的参与。' } },
  },
  { route: 'pages/form/resultExam', as, query: { id: 31, t: '茶文化知识测验' }, stored: { formResult: examResult() } },
  { route: 'pages/form/activity', as },
  { route: 'pages/form/formDetail', as, query: { id: 1, type: 1 } },
  { route: 'pages/form/formDetail1', as, query: { id: 1 } },
  { route: 'pages/form/formCopy', as, query: { id: 1 } },
  { route: 'pages/form/sign', as, query: { id: 42 } },
  { route: 'pages/form/demeanour', as, query: { id: 41 } },
  // Opening it checks in, so a second look at the same sandbox is refused.
  { route: 'pages/form/signSuccess', as, query: { id: 41, type: 'survey_sin' }, refused: ['survey/sign'] },
  { route: 'pages/form/logForm', as: '13800000003' },
  { route: 'pages/form/resultLog', as: '13800000003' },
]
