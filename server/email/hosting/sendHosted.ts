import { takesMail } from '#common/email/domains/takesMail.ts'
import type { Call } from '#server/core/feature.ts'
import { openSmtp } from '#server/core/outside/mail.ts'
import type { Settings } from '#server/core/settings.ts'
import { countPeopleToday } from '#server/email/hosting/queries.ts'
import { submitMessage } from '#server/email/outgoing/submitMessage.ts'
import { readSigningKey } from '#server/email/shared/signingKey.ts'
import type { MailboxPlace } from '#server/email/shared/withMailbox.ts'

/** Whoever comes by the password of one mailbox sends no more than this with the good name of the server. */
const MOST_PEOPLE = 500

const isOwnMachine = (host: string) => ['localhost', '127.0.0.1', '[::1]'].includes(host)

/** The server that sends for all hosted mailboxes. It may stand in our own network, if it is this machine or one of MAIL_HOSTS. */
export function openHostedSmtp({ HOSTED_MAIL, MAIL_HOSTS }: Settings, onMessage?: () => void) {
  const { hostname: host, port, protocol, username, password } = new URL(HOSTED_MAIL!.smtp)
  const endpoint = {
    host,
    port: Number(port) || (protocol === 'smtps:' ? 465 : 25),
    username: decodeURIComponent(username),
  }
  const allowed = { MAIL_HOSTS: isOwnMachine(host) ? [host] : MAIL_HOSTS }
  return openSmtp(allowed, endpoint, { password: decodeURIComponent(password) }, onMessage)
}

interface Message {
  /** The envelope's: empty for what nobody is to answer. */
  from: string
  to: string[]
  raw: Buffer
  /** Goes out as it is, because it is somebody else's. */
  isSigned?: boolean
}

/** Sends a message from a mailbox that is hosted here, in the name of its domain. */
export async function sendHosted(
  { change }: Pick<Call, 'change'>,
  settings: Settings,
  { workspace, connectionId }: MailboxPlace,
  { isSigned, ...message }: Message,
): ReturnType<typeof submitMessage> {
  const { HOSTED_MAIL, MAIL_PAUSED } = settings
  if (!HOSTED_MAIL || MAIL_PAUSED) return { state: 'QUEUED', code: 'EMAIL_SENDING_UNAVAILABLE' }
  const found = await change(async c => {
    const inside = c.systemIn(workspace)
    const [resource] = await inside.list('HostedResource', { query: { connectionId, kind: 'MAILBOX' } })
    const [domain] = resource?.domainId ? await inside.list('HostedDomain', { query: { id: resource.domainId } }) : []
    const isOpen = resource?.domainId ? !!domain && takesMail(domain) : !!resource
    if (resource?.state !== 'ACTIVE' || !isOpen) return 'EMAIL_SENDER_UNVERIFIED' as const
    if (!(await countPeopleToday(c.queries, connectionId, message.to.length, MOST_PEOPLE)))
      return 'EMAIL_DAILY_LIMIT' as const
    return { dkim: domain && !isSigned ? await readSigningKey(c.queries, settings, domain) : undefined }
  })
  if (typeof found === 'string') return { state: 'QUEUED', code: found }
  const result = await submitMessage(onMessage => openHostedSmtp(settings, onMessage), { ...message, ...found })
  if (result.state === 'QUEUED')
    await change(c => countPeopleToday(c.queries, connectionId, -message.to.length, MOST_PEOPLE))
  return result
}
