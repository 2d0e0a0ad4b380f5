import { takesMail } from '#common/email/domains/takesMail.ts'
import { MOST_CAMPAIGN_MAILS_A_DAY } from '#common/email/hosting/records.ts'
import type { Call, Reading } from '#server/core/feature.ts'
import { openSmtp } from '#server/core/outside/mail.ts'
import type { Settings } from '#server/core/settings.ts'
import { countToday, readToday } from '#server/email/hosting/queries.ts'
import { submitMessage } from '#server/email/outgoing/submitMessage.ts'
import { readSigningKey } from '#server/email/shared/signingKey.ts'
import type { MailboxPlace } from '#server/email/shared/withMailbox.ts'

/** Whoever comes by the password of one mailbox sends no more than this with the good name of the server. Campaigns leave some of it to people. */
const MOST_PEOPLE = 500
/** All who are on the platform's own domains share their good name: so many people hear from one workspace there. */
const MOST_FROM_PLATFORM = 2000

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
  /** Nobody has written it to this reader alone. */
  isCampaign?: boolean
}

/** To how many people a campaign can still write today from a mailbox that is hosted here. */
export const readCampaignRoom = async ({ queries }: Pick<Reading, 'queries'>, connectionId: string) =>
  Math.max(0, MOST_CAMPAIGN_MAILS_A_DAY - (await readToday(queries, connectionId)))

/** Sends a message from a mailbox that is hosted here, in the name of its domain. */
export async function sendHosted(
  { change }: Pick<Call, 'change'>,
  settings: Settings,
  { workspace, connectionId }: MailboxPlace,
  { isSigned, isCampaign, ...message }: Message,
): ReturnType<typeof submitMessage> {
  const { HOSTED_MAIL, MAIL_PAUSED } = settings
  if (!HOSTED_MAIL || MAIL_PAUSED) return { state: 'QUEUED', code: 'EMAIL_SENDING_UNAVAILABLE' }
  // What goes on to another mailbox of its own person is written to nobody.
  const people = isSigned ? 0 : message.to.length
  // Strangers decide how much a mailbox answers by itself. Its person can write all the same.
  const writer = message.from ? connectionId : `${connectionId} by itself`
  const limits = (isOnPlatform: boolean): [what: string, most: number][] => [
    [writer, isCampaign ? MOST_CAMPAIGN_MAILS_A_DAY : MOST_PEOPLE],
    ...(isOnPlatform ? [[`platform from ${workspace}`, MOST_FROM_PLATFORM] satisfies [string, number]] : []),
  ]
  const found = await change(async c => {
    const inside = c.systemIn(workspace)
    const [resource] = await inside.list('HostedResource', { query: { connectionId, kind: 'MAILBOX' } })
    const [domain] = resource?.domainId ? await inside.list('HostedDomain', { query: { id: resource.domainId } }) : []
    const isOpen = resource?.domainId ? !!domain && takesMail(domain) : !!resource
    if (resource?.state !== 'ACTIVE' || !isOpen) return 'EMAIL_SENDER_UNVERIFIED' as const
    for (const [what, most] of limits(!resource.domainId))
      if (!(await countToday(c.queries, what, people, most))) return 'EMAIL_DAILY_LIMIT' as const
    const dkim = domain && !isSigned ? await readSigningKey(c.queries, settings, domain) : undefined
    return { dkim, isOnPlatform: !resource.domainId }
  })
  if (typeof found === 'string') return { state: 'QUEUED', code: found }
  const { dkim, isOnPlatform } = found
  const result = await submitMessage(onMessage => openHostedSmtp(settings, onMessage), { ...message, dkim })
  if (result.state === 'QUEUED')
    await change(async c => {
      for (const [what, most] of limits(isOnPlatform)) await countToday(c.queries, what, -people, most)
    })
  return result
}
