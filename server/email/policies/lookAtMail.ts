import { Refusal } from '#server/core/errors.ts'
import { type MailLook, lookAtMails } from '#server/email/policies/lookAtMails.worker.ts'

interface Waiting {
  path: string
  end: (look: Promise<MailLook | null>) => void
}

const MOST_TOGETHER = 50
/** In each workspace by itself: a mail can take half a minute. */
const lines = new Map<string, Waiting[]>()

/** What matters of a mail. Those that come while others are read are read together: each worker takes a moment to begin. */
export const lookAtMail = (workspace: string, path: string) =>
  new Promise<MailLook | null>(end => {
    const line = lines.get(workspace) ?? []
    line.push({ path, end })
    if (!lines.has(workspace)) void lookAtAll(workspace, line)
  })

async function lookAtAll(workspace: string, line: Waiting[]) {
  lines.set(workspace, line)
  while (line.length) await lookAtSome(workspace, line.splice(0, MOST_TOGETHER))
  lines.delete(workspace)
}

async function lookAtSome(workspace: string, mails: Waiting[]) {
  const paths = mails.map(({ path }) => path)
  const looks = lookAtMails(workspace, paths)
  try {
    await looks
    for (const [index, { end }] of mails.entries()) end(looks.then(all => all[index]!))
  } catch (error) {
    // One that breaks the worker must not take the others along.
    const isBroken = error instanceof Refusal
    if (isBroken && mails.length > 1) for (const mail of mails) await lookAtSome(workspace, [mail])
    else for (const { end } of mails) end(isBroken ? Promise.resolve(null) : looks.then(() => null))
  }
}
