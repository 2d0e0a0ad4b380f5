import { readFile } from 'node:fs/promises'
import type { Records } from '#common/core/records.ts'
import { inWorker } from '#server/core/jobs/inWorker.ts'
import { keepLetter } from '#server/email/read/letters.ts'
import { readMail } from '#server/email/read/readMail.ts'

/** What lists show of a mail, and by which words it is found. */
export type MailFacts = Pick<Records['RetrievedMessage'], 'parsed' | 'searchText'>

interface Asked {
  /** Where mails lie, by their keys. */
  paths: { key: string; path: string }[]
  /** Where to put what they say. */
  letters: string
}

const MOST_SEARCHED = 20_000
const [MOST_PEOPLE, MOST_FILES, MOST_REFERENCES] = [50, 50, 100]

async function readFacts({ key, path }: Asked['paths'][number], letters: string): Promise<MailFacts> {
  const { mail, date, messageId, inReplyTo, references, reports } = await readMail(await readFile(path))
  await keepLetter(letters, key, mail)
  const { subject, from, to, cc, replyTo, text = '', attachments, review } = mail
  return {
    parsed: {
      subject,
      from: from.slice(0, MOST_PEOPLE),
      to: to.slice(0, MOST_PEOPLE),
      cc: cc.slice(0, MOST_PEOPLE),
      replyTo: replyTo.slice(0, MOST_PEOPLE),
      text: text.slice(0, 1000).replace(/\s+/g, ' ').trim().slice(0, 200),
      date,
      attachments: attachments.slice(0, MOST_FILES).map(({ filename, contentType, size, inlineContentId }) => ({
        filename,
        contentType: contentType.slice(0, 200),
        size,
        inline: !!inlineContentId,
      })),
      references: references.slice(0, MOST_REFERENCES).map(each => each.slice(0, 998)),
      inReplyTo: inReplyTo?.slice(0, 998),
      messageId: messageId?.slice(0, 998),
      review,
      ...(reports.length && { reports }),
      ...(mail.origin !== 'PERSON_CANDIDATE' && { isAutomatic: true }),
    },
    searchText: text.slice(0, MOST_SEARCHED),
  }
}

/** Then it answers, so that many large mails do not look like one that never ends. */
const ENOUGH_MS = 20_000

/**
 * Reads mails that strangers have written. For those that are too broken for that, it answers null. If they take long, it answers only
 * the first ones.
 */
export const parseMails = inWorker(
  'parseMails',
  async ({ paths, letters }: Asked) => {
    const facts: (MailFacts | null)[] = []
    const begun = performance.now()
    for (const each of paths) {
      facts.push(await readFacts(each, letters).catch(() => null))
      if (performance.now() - begun > ENOUGH_MS) break
    }
    return facts
  },
  { seconds: 60, megabytes: 700 },
)
