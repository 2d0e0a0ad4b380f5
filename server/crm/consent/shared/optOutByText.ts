import type { Changing } from '#server/core/feature.ts'
import { optOutAt } from '#server/crm/consent/saveConsent.ts'

/** What people write who want no more texts, in whichever letters: also what their provider takes for that, and tells them so. */
const WORDS = new Set(['stop', 'stopp', 'stopall', 'unsubscribe', 'cancel', 'end', 'quit', 'لغو', 'iptal'])

/** "İPTAL." and "Iptal" are the same word. */
const wordOf = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFKD')
    .replace(/[^\p{L}\s]/gu, '')
    .replace(/ı/g, 'i')
    .trim()

/** Whether somebody says no more than that they want no texts. */
export const isOptOut = (text: string) => WORDS.has(wordOf(text))

/** The same of emails, where it may stand below a greeting. Under it they may greet and sign. */
export const isEmailOptOut = (text: string) =>
  text
    .split('\n')
    .filter(line => line.trim())
    .slice(0, 2)
    .some(isOptOut)

/**
 * Whoever has written that they want no more texts gets none any more, from nobody in this workspace. `c` stands there. Answers whether they
 * have.
 */
export async function optOutByText(c: Changing, { contact_key, text }: { contact_key: string; text: string }) {
  const isStop = isOptOut(text)
  if (isStop) await optOutAt({ contact_key, channel: 'SMS', purpose: 'ALL', evidence: text.trim() }, c)
  return isStop
}
