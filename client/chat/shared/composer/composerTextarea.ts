/** What the Enter key does where people write. */
export const ComposerEnterAction = { IGNORE: 'ignore', NEWLINE: 'newline', SUBMIT: 'submit' } as const
export type ComposerEnterAction = (typeof ComposerEnterAction)[keyof typeof ComposerEnterAction]

interface KeyPress {
  key: string
  shiftKey?: boolean
  ctrlKey?: boolean
  metaKey?: boolean
  isComposing?: boolean
  keyCode?: number
  nativeEvent?: { isComposing?: boolean }
}

/**
 * Sends, or begins a line. While somebody chooses among the words that their keyboard offers, as for Chinese, the key
 * belongs to that; a few browsers say so only by the number 229.
 */
export function resolveComposerEnterAction(
  event: KeyPress | null | undefined,
  { submitOnEnter = true }: { submitOnEnter?: boolean } = {},
): ComposerEnterAction {
  const isComposing = !!event && (event.isComposing || event.nativeEvent?.isComposing || event.keyCode === 229)
  if (event?.key !== 'Enter' || isComposing) return ComposerEnterAction.IGNORE
  const isSent = event.ctrlKey || event.metaKey || (submitOnEnter && !event.shiftKey)
  return isSent ? ComposerEnterAction.SUBMIT : ComposerEnterAction.NEWLINE
}
