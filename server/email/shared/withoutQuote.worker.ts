import EmailReplyParser from 'email-reply-parser'
import { inWorker } from '#server/core/jobs/inWorker.ts'

/** So much of a mail is looked at. */
const MOST_CHARACTERS = 100_000

/** How the line above a quote ends that the parser does not know, in Persian and Turkish. */
const isHeadEnd = /(?:نوشت|نوشته است|yazdı(?: \([^()]*\))?) ?:\s*$/
const hasDateOrAddress = /@|\d{4}|[۰-۹]{4}/

const device = '(?:iPhone|iPad|Android|Samsung|Galaxy|Xiaomi|Huawei|Outlook|Yahoo|آیفون|آیپد|سامسونگ)'
/** What phones write below each mail. */
const isOfPhone = new RegExp(
  `^(?:.*${device}.*[dt][ae]n gönderildi|(?:ارسال|فرستاده)[ \\u200c]?شده از .*${device}.*|از .*${device}.* (?:ارسال|فرستاده) شد)\\.?\\s*$`,
  'i',
)

/** Says such lines in English. The one above a quote tells when and by whom, and can go on in the next one. */
function translateSigns(text: string) {
  const lines = text.split('\n')
  return lines
    .map((line, at) => {
      if (line.length < 100 && isOfPhone.test(line)) return 'Sent from my phone'
      const isEnd = (each = '') => isHeadEnd.test(each)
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
  const known = translateSigns(text.slice(0, MOST_CHARACTERS).replaceAll('\r\n', '\n'))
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
