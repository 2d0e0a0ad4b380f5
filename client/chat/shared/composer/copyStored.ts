import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

/** The clipboard holds a text in several forms: this one is ours. */
const STORED_TEXT = 'application/x-ririda-text'

/** Others read the names, and where somebody writes here, they mean the same as before. */
export function giveStored(transfer: DataTransfer, stored: string, plain = toMentionPlainText(stored)) {
  transfer.setData('text/plain', plain)
  transfer.setData(STORED_TEXT, stored)
}

export const takeStored = (transfer: DataTransfer) =>
  (transfer.getData(STORED_TEXT) || transfer.getData('text/plain')).replaceAll('\r\n', '\n')

/** Puts a text on the clipboard after a click. Only an event of the browser can hold more than one form of it. */
export async function copyStored(stored: string, plain: string) {
  let isDone = false
  function give(event: ClipboardEvent) {
    event.preventDefault()
    event.stopImmediatePropagation()
    if (!event.clipboardData) return
    giveStored(event.clipboardData, stored, plain)
    isDone = true
  }
  document.addEventListener('copy', give, true)
  try {
    // oxlint-disable-next-line typescript/no-deprecated -- nothing else raises the event
    document.execCommand?.('copy')
  } finally {
    document.removeEventListener('copy', give, true)
  }
  if (!isDone) await writeClipboardText(plain)
}

/** What somebody has marked among messages keeps its mentions. Without any, the browser copies it as it always does. */
export function copyMarked(event: { clipboardData: DataTransfer; preventDefault: () => void }) {
  const selection = getSelection()
  if (!selection?.rangeCount) return
  const copy = document.createElement('div')
  copy.append(selection.getRangeAt(0).cloneContents())
  const mentions = copy.querySelectorAll<HTMLElement>('[data-mention]')
  if (!mentions.length) return
  for (const mention of mentions) (mention.closest('button') ?? mention).replaceWith(mention.dataset.mention!)
  for (const unseen of copy.querySelectorAll('.sr-only')) unseen.remove()
  // Only what is laid out has lines.
  copy.style.cssText = 'position: fixed; inset-inline-start: -9999px; white-space: pre-wrap'
  document.body.append(copy)
  giveStored(event.clipboardData, copy.innerText.trim())
  copy.remove()
  event.preventDefault()
}
