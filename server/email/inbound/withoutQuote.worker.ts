import EmailReplyParser from 'email-reply-parser'
import { inWorker } from '#server/core/jobs/inWorker.ts'

/** So much of a mail is looked at. */
const MOST_CHARACTERS = 100_000

/** The lines above a quote that the parser does not know, in Persian and Turkish. They say when and by whom, and can go on below. */
const unknownHeads = /^(?!>)(?=[^\n]*(?:@|\d{4}|[۰-۹]{4}))[^\n]*\n?[^\n]{0,200}(?:نوشت|نوشته است|yazdı)\s?:\s*$/gmu

const parser = new EmailReplyParser()

/** What somebody has written themselves: without the mail that they answer, and without what their program writes below. */
export function readOwnWords(text: string) {
  const known = text
    .slice(0, MOST_CHARACTERS)
    .replaceAll('\r\n', '\n')
    .replace(unknownHeads, 'On Monday, somebody wrote:')
  const own = parser
    .read(known)
    .getFragments()
    // A line of signs may also stand between two thoughts.
    .filter(
      part => !part.isQuoted() && (!part.isSignature() || /^\s*(-{3,4}|\+{2,4}|={2,4})\s*\n/.test(part.getContent())),
    )
  return own
    .map(part => part.getContent())
    .join('\n')
    .trim()
}

export const withoutQuote = inWorker('withoutQuote', readOwnWords, { seconds: 5, megabytes: 300 })
