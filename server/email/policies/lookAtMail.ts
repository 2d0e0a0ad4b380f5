import { Refusal } from '#server/core/errors.ts'
import { type MailLook, lookAtMails } from '#server/email/policies/lookAtMails.worker.ts'

interface Waiting {
  path: string
  end: (look: Promise<MailLook | null>) => void
}

const MOST_TOGETHER = 50
const waiting: Waiting[] = []
let isLooking = false

/** What matters of a mail. Those that come while others are read are read together: each worker takes a moment to begin. */
export function lookAtMail(path: string) {
  const look = new Promise<MailLook | null>(end => waiting.push({ path, end }))
  if (!isLooking) void lookAtAll()
  return look
}

async function lookAtAll() {
  isLooking = true
  while (waiting.length) await lookAtSome(waiting.splice(0, MOST_TOGETHER))
  isLooking = false
}

async function lookAtSome(mails: Waiting[]) {
  const paths = mails.map(({ path }) => path)
  const looks = lookAtMails('', paths) // for all together, one after the other
  try {
    await looks
    for (const [index, { end }] of mails.entries()) end(looks.then(all => all[index]!))
  } catch (error) {
    // One that breaks the worker must not take the others along.
    const isBroken = error instanceof Refusal
    if (isBroken && mails.length > 1) for (const mail of mails) await lookAtSome([mail])
    else for (const { end } of mails) end(isBroken ? Promise.resolve(null) : looks.then(() => null))
  }
}
