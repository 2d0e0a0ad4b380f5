import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

/**
 * Begins a mail to an address that is still on its way, and copies the address as well. Answers whether it was copied: the mail
 * begins also where the browser does not allow that.
 */
export async function beginMail(address: Promise<string>, subject = '') {
  const copying = writeClipboardText(address).catch(() => false)
  const target = await address
  const isCopied = await copying
  window.location.assign(`mailto:${target}${subject && `?subject=${encodeURIComponent(subject)}`}`)
  return isCopied
}
