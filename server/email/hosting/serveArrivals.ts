import { existsSync } from 'node:fs'
import { readdir, stat } from 'node:fs/promises'
import { join } from 'node:path'
import type { Call, Registry } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import {
  deliverArrival,
  dropArrival,
  fileArrival,
  keepAs,
  passOnArrival,
  readArrival,
  tidyArrivals,
} from '#server/email/hosting/arrivalJobs.ts'
import { beginFiling, forgetArrivals, noteJudged } from '#server/email/hosting/queries.ts'
import { openHostedSmtp } from '#server/email/hosting/sendHosted.ts'
import { submitMessage } from '#server/email/outgoing/submitMessage.ts'
import { receiveMail } from '#server/email/receiving/jobs.ts'
import { mailboxPolicies, type MailForMailbox } from '#server/email/shared/arrivals.ts'
import { inFolder } from '#server/email/shared/inFolder.ts'
import { searchMails } from '#server/email/shared/searchMails.ts'
import { withMailbox } from '#server/email/shared/withMailbox.ts'

/** As long as anything keeps a mail outside its mailbox, such as a quarantine. */
const KEPT_MS = 35 * 86_400_000

/** What becomes of mails once they are stored here. */
export function serveArrivals(f: Registry<Record<never, never>>, folder: string) {
  const { settings } = f

  f.job(deliverArrival, async (mail, { change }) => {
    if (!existsSync(mail.path)) return // an earlier attempt was through with it
    // Theirs to keep, whatever becomes of ours.
    const theirs = { ...mail, path: `${mail.path}-kept` }
    await keepAs(mail.path, theirs.path)
    const found: unknown[] = []
    for (const { judge } of mailboxPolicies) found.push(await judge(theirs, { change, settings }))
    const outcome = await change(async c => {
      if (!(await noteJudged(c.queries, mail.id))) return
      let [isTaken, isKept] = [false, false]
      for (const [at, { act }] of mailboxPolicies.entries()) {
        const done = await act(theirs, found[at], c)
        isKept ||= !!done?.isKept
        isTaken = !!done?.isTaken
        if (isTaken) break
      }
      if (!isTaken) await c.start(fileArrival, mail)
      return { isTaken, isKept }
    })
    if (outcome && !outcome.isKept) await dropArrival(theirs)
    if (outcome?.isTaken) await dropArrival(mail)
  })

  f.job(fileArrival, (mail, { change }) => file({ change }, settings, mail))

  f.job(passOnArrival, async ({ workspace, ...mail }, { change }) => {
    const raw = await readArrival(mail)
    if (!raw) return
    const to = await change(async c => {
      if (!workspace) return settings.PLATFORM_ADMINS[0] ?? settings.OWNER_EMAIL
      return (await c.systemIn(workspace).get('Workspace', workspace)).owner_email
    })
    const message = {
      from: '',
      to: [to],
      raw: Buffer.concat([Buffer.from(`${mail.trace.replace(/^Return-Path.*\r\n/, '')}`), raw]),
    }
    const { state } = await submitMessage(onMessage => openHostedSmtp(settings, onMessage), message)
    if (state === 'QUEUED') throw new Error(`A mail for ${mail.recipient} could not be passed on yet`)
    await dropArrival(mail)
  })

  f.job(tidyArrivals, async (_, { change }) => {
    await change(c => forgetArrivals(c.queries))
    for (const name of await readdir(folder).catch(() => [])) {
      const path = join(folder, name)
      const { mtimeMs = Infinity } = (await stat(path).catch(() => undefined)) ?? {}
      if (mtimeMs < Date.now() - KEPT_MS) await dropArrival({ path })
    }
  })
}

/** Puts a mail into its inbox, once: an earlier attempt may have done so without hearing of it. */
async function file({ change }: Pick<Call, 'change'>, settings: Settings, mail: MailForMailbox) {
  const { id, workspace, connectionId } = mail
  const raw = await readArrival(mail)
  if (!raw) return
  const place = { workspace, connectionId }
  const isAgain = await change(c => beginFiling(c.queries, id))
  await withMailbox(
    { change },
    settings,
    place,
    async imap => {
      if (isAgain) {
        const search = () => searchMails(imap, { header: { received: id } })
        if ((await inFolder(imap, 'INBOX', search, { readOnly: true })).length) return
      }
      await imap.append('INBOX', Buffer.concat([Buffer.from(mail.trace), raw]), [], new Date(mail.arrivedAt))
    },
    'filing',
  )
  await dropArrival(mail)
  await change(c => c.start(receiveMail, { ...place, path: 'INBOX' }))
}
