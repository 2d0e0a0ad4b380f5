import EmailReplyParser from 'email-reply-parser'
import { inWorker } from '#server/core/jobs/inWorker.ts'

/** So much of a mail is looked at. */
const MOST_CHARACTERS = 100_000

/** How the line above a quote ends that the parser does not know, in Persian and Turkish. */
const ends = ['نوشت:', 'نوشته است:', 'yazdı:']
const hasDateOrAddress = /@|\d{4}|[۰-۹]{4}/

/** Says that line in English. It tells when and by whom, and can go on in the next one. */
function translateHeads(text: string) {
  const lines = text.split('\n')
  return lines
    .map((line, at) => {
      const isEnd = (each = '') => ends.some(end => each.trim().replace(' :', ':').endsWith(end))
      const isHead = !line.startsWith('>') && hasDateOrAddress.test(line)
      if (isHead && (isEnd(line) || isEnd(lines[at + 1]))) return 'On Monday, somebody wrote:'
      const isRest = isEnd(line) && at > 0 && hasDateOrAddress.test(lines[at - 1]!) && !isHead
      return isRest ? '' : line
    })
    .join('\n')
}

const parser = new EmailReplyParser()

/** What somebody has written themselves: without the mail that they answer, and without what their program writes below. */
export function readOwnWords(text: string) {
  const known = translateHeads(text.slice(0, MOST_CHARACTERS).replaceAll('\r\n', '\n'))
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

export const withoutQuote = inWorker('withoutQuote', readOwnWords, { seconds: 15, megabytes: 300 })
