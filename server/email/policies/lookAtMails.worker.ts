import { readFile } from 'node:fs/promises'
import { inWorker } from '#server/core/jobs/inWorker.ts'
import { wordsOfMail } from '#server/email/policies/mailFilter.ts'
import { readMail } from '#server/email/read/readMail.ts'

export interface MailLook {
  /** By which the filter knows it. */
  words: string
  /** It brings a file that acts when it is opened. */
  hasActiveFile: boolean
}

async function lookAt(path: string): Promise<MailLook> {
  const { mail } = await readMail(await readFile(path))
  const { subject, from, text = '', attachments } = mail
  return {
    words: wordsOfMail({ sender: from[0]?.address ?? '', subject, text }),
    hasActiveFile: attachments.some(({ blocked }) => blocked),
  }
}

/** What matters of mails that strangers have just sent. For one that nobody can read it answers null. */
export const lookAtMails = inWorker(
  'lookAtMails',
  async (paths: string[]) => {
    const looks: (MailLook | null)[] = []
    for (const path of paths) looks.push(await lookAt(path).catch(() => null))
    return looks
  },
  { seconds: 60, megabytes: 700 },
)
