type Files = Map<string, Promise<Uint8Array<ArrayBuffer>>>
const shared = globalThis as { sandboxFiles?: Files }

/**
 * Pictures and films by what they are made from. They are slow to make and hold no state, so they outlast a reset, and
 * all sandboxes of one process share them.
 */
export const madeFiles: Files = (shared.sandboxFiles ??= new Map())
