import { createHash, randomBytes } from 'node:crypto'
import { rename, writeFile } from 'node:fs/promises'
import { isSame } from '#common/core/isSame.ts'
import type { Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { openSecret } from '#server/core/outside/secrets.ts'
import { listHostedSecrets } from '#server/email/hosting/queries.ts'
import { listFolders } from '#server/email/shared/listFolders.ts'
import { withMailbox } from '#server/email/shared/withMailbox.ts'

/** Tells the mail server what has changed, and makes sure that the mailbox opens. */
export const openHostedMailbox = job<{ workspace: string; operationId: string }>('openHostedMailbox', {
  about: 'operationId',
})

/** As Dovecot reads it: salted, and then the salt behind it. The passwords are random, so nobody guesses them. */
function hashPassword(password: string) {
  const salt = randomBytes(16)
  const digest = createHash('sha512').update(password).update(salt).digest()
  return `{SSHA512}${Buffer.concat([digest, salt]).toString('base64')}`
}

/** Each mailbox has these beside its inbox. */
const FOLDERS = [
  ['Archive', '\\Archive'],
  ['Junk', '\\Junk'],
  ['Sent', '\\Sent'],
  ['Trash', '\\Trash'],
] as const

export function serveHostedMailboxes(f: Registry<Record<never, never>>) {
  const { settings } = f

  f.job(
    openHostedMailbox,
    async ({ workspace, operationId }, { change }) => {
      const resource = await change(async c => {
        const inside = c.systemIn(workspace)
        return inside.get('HostedResource', (await inside.get('HostedOperation', operationId)).resourceId)
      })
      await writePasswords(() => change(c => listHostedSecrets(c.queries)))
      const connectionId = resource.connectionId!
      const isOpen = resource.state === 'ACTIVE'
      const folders = isOpen && (await withMailbox({ change }, settings, { workspace, connectionId }, makeFolders))
      await change(async c => {
        const inside = c.systemIn(workspace)
        if (folders)
          await inside.update('MailboxConnection', connectionId, {
            verifiedAt: new Date().toISOString(),
            verifiedFolders: folders,
            selectedFolders: folders,
            historySince: '1970-01-01T00:00:00.000Z',
          })
        await inside.update('HostedOperation', operationId, { outcome: 'DONE' })
      })
    },
    ({ workspace, operationId }, { change }) =>
      change(c => c.systemIn(workspace).update('HostedOperation', operationId, { outcome: 'FAILED' })),
  )

  /** All of them, so that what has failed before is there too. Another server may write older ones at the same time. */
  async function writePasswords(read: () => ReturnType<typeof listHostedSecrets>) {
    let written: typeof secrets | undefined
    let secrets = await read()
    while (!isSame(written, secrets)) {
      await writeAll(secrets)
      written = secrets
      secrets = await read()
    }
  }

  async function writeAll(secrets: { id: string; secret: string }[]) {
    const path = settings.HOSTED_MAIL!.dovecot.passwords
    const lines: string[] = []
    for (const { id, secret } of secrets) {
      const { imap } = JSON.parse(await openSecret(settings, secret)) as { imap: string }
      lines.push(`${id}:${hashPassword(imap)}`)
    }
    const draft = `${path}.${randomBytes(6).toString('hex')}`
    await writeFile(draft, `${lines.join('\n')}\n`, { mode: 0o640 })
    await rename(draft, path)
  }
}

/** Answers which folders there are then. */
async function makeFolders(imap: Parameters<Parameters<typeof withMailbox>[3]>[0]) {
  const known = await listFolders(imap)
  for (const [name, use] of FOLDERS)
    if (!known.some(({ path, specialUse }) => path === name || specialUse === use)) await imap.mailboxCreate(name)
  return (await listFolders(imap)).filter(({ flags }) => !flags.has('\\Noselect')).map(({ path }) => path)
}
