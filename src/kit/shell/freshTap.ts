import { modal } from '../dialogs'

/**
 * Browsers open a file picker, a share sheet or a screen's capture only shortly after a tap. If the last one is too long
 * ago, this asks for another. False: the user declined.
 */
export const ensureFreshTap = async (question: { content: string; ok: string }) =>
  navigator.userActivation?.isActive !== false || modal(question)
