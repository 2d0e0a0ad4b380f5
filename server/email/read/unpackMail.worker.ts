import { readFile } from 'node:fs/promises'
import { tooMuchWork } from '#server/core/errors.ts'
import { inWorker } from '#server/core/jobs/inWorker.ts'
import { keepAttachment, keepLetter } from '#server/email/read/letters.ts'
import { readMail } from '#server/email/read/readMail.ts'

interface Sealed {
  /** Where the mail lies, and under which key. */
  path: string
  key: string
  /** Where to put what it holds. */
  folder: string
}

/** Reads a mail, and lays what it says and its attachments beside it. */
export const unpackMail = inWorker(
  'unpackMail',
  async ({ path, key, folder }: Sealed) => {
    const source = await readFile(path)
    const { mail, files } = await readMail(source).catch(() => {
      throw tooMuchWork() // as of one with ten thousand parts
    })
    await keepLetter(folder, key, mail)
    for (const { index, blocked } of mail.attachments)
      if (!blocked) await keepAttachment(folder, key, index, files[index]!)
  },
  { seconds: 30, megabytes: 700 },
)
