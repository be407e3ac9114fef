import type Squire from 'squire-rte'

export interface Tool {
  label: string
  icon: string
  run: (editor: Squire) => unknown
  /** Whether the selection has the tool's format. */
  isOn?: (editor: Squire) => boolean
}

export type ColorType = 'text' | 'background'
/** The tools that need an answer from the user first. */
interface Prompts {
  size: () => unknown
  color: (type: ColorType) => unknown
  picture: () => unknown
}

/** A format that a second tap takes away. */
function toggle(label: string, icon: string, tag: string, add: Tool['run'], remove: Tool['run']): Tool {
  const isOn = (editor: Squire) => editor.hasFormat(tag)
  return { label, icon, isOn, run: editor => (isOn(editor) ? remove : add)(editor) }
}
const textStyle = (label: string, icon: string, tag: string) =>
  toggle(
    label,
    icon,
    tag,
    editor => editor.changeFormat({ tag }),
    editor => editor.changeFormat(null, { tag }),
  )
const list = (label: string, icon: string, tag: string, make: Tool['run']) =>
  toggle(label, icon, tag, make, editor => editor.removeList())
const alignment = (label: string, icon: string, side: string): Tool => ({
  label,
  icon,
  run: editor => editor.setTextAlignment(side),
})

/** The rule gets a block of its own: in a paragraph, parsing the saved HTML would cut the paragraph and its formats. */
function insertDivider(editor: Squire) {
  const block = document.createElement('div')
  block.append(document.createElement('hr'))
  editor.saveUndoState().insertElement(block)
}

/** Unlike `setHTML`, this can be undone. */
function clear(editor: Squire) {
  editor.saveUndoState().getRoot().replaceChildren(editor.createDefaultBlock())
  editor.moveCursorToStart().focus()
}

export const planTools = (prompts: Prompts): Tool[] => [
  textStyle('加粗', 'i-ri-bold', 'B'),
  textStyle('斜体', 'i-ri-italic', 'I'),
  textStyle('下划线', 'i-ri-underline', 'U'),
  textStyle('删除线', 'i-ri-strikethrough', 'S'),
  alignment('左对齐', 'i-ri-align-left', 'left'),
  alignment('居中', 'i-ri-align-center', 'center'),
  alignment('右对齐', 'i-ri-align-right', 'right'),
  alignment('两端对齐', 'i-ri-align-justify', 'justify'),
  { label: '字号', icon: 'i-ri-font-size', run: prompts.size },
  { label: '文字颜色', icon: 'i-ri-font-color', run: () => prompts.color('text') },
  { label: '背景颜色', icon: 'i-ri-mark-pen-line', run: () => prompts.color('background') },
  list('编号列表', 'i-ri-list-ordered', 'OL', editor => editor.makeOrderedList()),
  list('圆点列表', 'i-ri-list-unordered', 'UL', editor => editor.makeUnorderedList()),
  { label: '撤销', icon: 'i-ri-arrow-go-back-line', run: editor => editor.undo() },
  { label: '重做', icon: 'i-ri-arrow-go-forward-line', run: editor => editor.redo() },
  { label: '分割线', icon: 'i-ri-separator', run: insertDivider },
  { label: '插入图片', icon: 'i-ri-image-add-line', run: () => prompts.picture() },
  { label: '清空', icon: 'i-ri-delete-bin-line', run: clear },
]
