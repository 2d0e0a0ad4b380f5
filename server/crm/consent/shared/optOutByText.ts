import type { Changing } from '#server/core/feature.ts'
import { optOutAt } from '#server/crm/consent/saveConsent.ts'

/** What people write who want no more texts, in whichever letters. */
const WORDS = new Set(['stop', 'لغو', 'iptal'])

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

/** The same of emails, where people also take the word that stands below them. Under it they may greet and sign. */
export function isEmailOptOut(text: string) {
  const [first = ''] = text.trimStart().split('\n', 1)
  return isOptOut(first) || wordOf(first) === 'unsubscribe'
}

/**
 * Whoever has written that they want no more texts gets none any more, from nobody in this workspace. `c` stands there. Answers whether they
 * have.
 */
export async function optOutByText(c: Changing, { contact_key, text }: { contact_key: string; text: string }) {
  const isStop = isOptOut(text)
  if (isStop) await optOutAt({ contact_key, channel: 'SMS', purpose: 'ALL', evidence: text.trim() }, c)
  return isStop
}
