import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { textIn } from '#client/vault/items/copy.ts'

const SECRET_SECONDS = 30

let timer: ReturnType<typeof setTimeout> | undefined
let waiting: AbortController | undefined

/** Something else lies on the clipboard now. */
function leaveClipboard() {
  clearTimeout(timer)
  waiting?.abort()
}

window.addEventListener('copy', leaveClipboard)

async function emptyClipboard() {
  try {
    await navigator.clipboard.writeText('')
  } catch {
    if (document.hasFocus())
      return void toast({ variant: 'destructive', title: textIn()('Clipboard access is unavailable.') })
    // Browsers refuse it while the person is elsewhere, mostly where they have pasted the secret.
    waiting = new AbortController()
    window.addEventListener('focus', () => void emptyClipboard(), { once: true, signal: waiting.signal })
  }
}

/** Copies something out of the vault. A secret leaves the clipboard after half a minute. Answers whether it has worked. */
export async function copyFromVault(text: string, done: string, isSecret = false) {
  try {
    await writeClipboardText(text)
  } catch (error) {
    toast({ variant: 'destructive', title: localizeUiError(error) })
    return false
  }
  leaveClipboard()
  if (isSecret) timer = setTimeout(() => void emptyClipboard(), SECRET_SECONDS * 1000)
  const description = isSecret && textIn()('Leaves the clipboard after {0} seconds', SECRET_SECONDS)
  toast({ title: done, description })
  return true
}
