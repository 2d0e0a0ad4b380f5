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

/** Whoever has written that they want no more texts gets none any more, from nobody in this workspace. `c` stands there. */
export const optOutByText = async (c: Changing, { contact_key, text }: { contact_key: string; text: string }) => {
  if (WORDS.has(wordOf(text))) await optOutAt({ contact_key, channel: 'SMS', purpose: 'ALL', evidence: text.trim() }, c)
}
