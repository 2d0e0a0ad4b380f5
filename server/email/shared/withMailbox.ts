import type { ImapFlow } from 'imapflow'
import type { RecordOf } from '#common/core/records.ts'
import { ConnectionError, openKey } from '#server/connections/shared/connections.ts'
import type { Changing } from '#server/core/feature.ts'
import type { SignOnProvider } from '#server/core/outside/providerSignOn.ts'
import type { Settings } from '#server/core/settings.ts'
import { emailRefusal } from '#server/email/shared/errors.ts'
import { type MailKey, openImap, refuseImap } from '#server/email/shared/openImap.ts'
import { within } from '#server/email/shared/within.ts'

type Connection = RecordOf<'MailboxConnection'>

/** What is kept as the secret of a mailbox, as JSON: its passwords, or what renews a provider's sign-in. */
export type MailboxSecret = Passwords | { refreshToken: string }
interface Passwords {
  imap: string
  smtp: string
}

/** Where a mailbox is: for jobs, which know no caller, with its workspace. */
export interface MailboxPlace {
  workspace: string
  connectionId: string
}
interface Stores {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}

const providers: Record<string, SignOnProvider | undefined> = { GOOGLE_OAUTH: 'google', MICROSOFT_OAUTH: 'outlook' }

/** Opens the IMAP server of a mailbox. That of the mailboxes which are hosted here can stand in our own network. */
export async function openMailbox(settings: Settings, { provider, endpoints }: Connection, key: MailKey) {
  if (provider !== 'HOSTED') return openImap(settings, endpoints!.imap, key)
  if (!settings.HOSTED_MAIL) throw emailRefusal('EMAIL_UNAVAILABLE')
  const { host, port } = settings.HOSTED_MAIL.dovecot
  return openImap({ MAIL_HOSTS: [host] }, { host, port, username: endpoints!.imap.username }, key)
}

/** The mailbox with what opens its servers. Refuses if it is disconnected. */
export async function readMailboxKey(
  stores: Stores,
  settings: Settings,
  { workspace, connectionId }: MailboxPlace,
  server: 'imap' | 'smtp',
): Promise<{ connection: Connection; key: MailKey }> {
  const connection = await stores.change(c => c.systemIn(workspace).get('MailboxConnection', connectionId))
  if (connection.disconnectedAt || !connection.endpoints) throw emailRefusal('EMAIL_DISCONNECTED')
  const provider = providers[connection.provider]
  const signedOn = provider && { provider, page: '/WorkspaceEmail' }
  const key = await openKey<Passwords>(stores, settings, connectionId, signedOn).catch((error: unknown) => {
    if (!(error instanceof ConnectionError)) throw error
    throw emailRefusal(error.problem === 'REFUSED' ? 'EMAIL_REFUSED' : 'EMAIL_UNAVAILABLE')
  })
  return { connection, key: 'accessToken' in key ? key : { password: key[server] } }
}

interface Opened {
  imap: Promise<ImapFlow>
  users: number
  timer?: NodeJS.Timeout
}
/**
 * Old mail comes for as long as there is some, in parts with limits of their own. Whoever listens comes back now and then: the mailbox
 * may have been disconnected.
 */
const MOST_SECONDS = { actions: 120, filing: 120, receiving: 300, receivingOld: Infinity, watching: 900 }
/** The next one who needs a mailbox within a minute finds it open. */
const REST_MS = 60_000
const opened = new Map<string, Opened>()

function rest(name: string, entry: Opened) {
  entry.timer = setTimeout(() => {
    opened.delete(name)
    void entry.imap.then(
      imap => imap.logout().catch(() => imap.close()),
      () => {},
    )
  }, REST_MS).unref()
}

/**
 * Does something on the mail server of a mailbox. What people wait for shares one connection, which goes on from one to the next:
 * so whoever opens a folder there does it with `inFolder`. Receiving has one of its own (`purpose`).
 */
export async function withMailbox<Result>(
  stores: Stores,
  settings: Settings,
  place: MailboxPlace,
  work: (imap: ImapFlow, connection: Connection) => Promise<Result>,
  purpose: keyof typeof MOST_SECONDS = 'actions',
): Promise<Result> {
  const connection = await stores.change(c => c.systemIn(place.workspace).get('MailboxConnection', place.connectionId))
  if (connection.disconnectedAt) throw emailRefusal('EMAIL_DISCONNECTED')
  const name = [purpose, connection.id, connection.revision].join(' ')
  const before = opened.get(name)
  const isUsable = await before?.imap.then(
    imap => imap.usable,
    () => false,
  )
  if (before && !isUsable && opened.get(name) === before) opened.delete(name)
  const entry: Opened = opened.get(name) ?? {
    imap: readMailboxKey(stores, settings, place, 'imap').then(({ connection, key }) =>
      openMailbox(settings, connection, key),
    ),
    users: 0,
  }
  opened.set(name, entry)
  clearTimeout(entry.timer)
  entry.users++
  try {
    const imap = await entry.imap
    const limits = { seconds: MOST_SECONDS[purpose], megabytes: purpose === 'actions' ? 20 : Infinity }
    return await within(imap, limits, () => work(imap, connection))
  } catch (error) {
    return refuseImap(error)
  } finally {
    if (!--entry.users && opened.get(name) === entry) rest(name, entry)
  }
}
