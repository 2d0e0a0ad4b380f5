import { domainToASCII } from 'node:url'
import { takesMail } from '#common/email/domains/takesMail.ts'
import type { Call } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { findHolder } from '#server/email/domains/queries.ts'
import { findAddress } from '#server/email/hosting/queries.ts'
import { offeredAddresses, refuseForNow, refuseMail } from '#server/email/shared/arrivals.ts'

export type Recipient = { address: string } & (
  | { kind: 'MAILBOX'; workspace: string; connectionId: string }
  /** Passed on to whoever looks after the domain. Without a workspace, that is the platform. */
  | { kind: 'OWNER'; workspace?: string }
  /** What takes it is no mailbox. `at` says which of the offers knows it. */
  | { kind: 'OFFERED'; at: number; target: unknown }
)

/** Every domain has these by agreement, so that others can say what is wrong with its mail. */
const forOwner = ['postmaster', 'abuse']

/** Who gets mail for an address. It refuses what is nobody's here, and what is not ready yet. */
export async function findRecipient(
  { change, settings }: Pick<Call, 'change'> & { settings: Settings },
  given: string,
): Promise<Recipient> {
  const at = given.lastIndexOf('@')
  const name = given.slice(0, at).toLowerCase()
  const domain = domainToASCII(given.slice(at + 1))
  const address = `${name}@${domain}`
  const isPlatform = settings.HOSTED_MAIL!.domains.includes(domain)
  const found = await change(async c => {
    const holder = isPlatform || !domain ? undefined : await findHolder(c.queries, domain)
    if (!isPlatform && !holder) throw refuseMail('This server takes no mail for that domain')
    const own = holder && (await c.systemIn(holder.workspace).get('HostedDomain', holder.id))
    if (own?.state === 'SUSPENDED') throw refuseMail('This domain takes no mail now')
    if (own && !takesMail(own)) throw refuseForNow('This domain is not ready yet')
    return { workspace: holder?.workspace, hosted: await findAddress(c.queries, address, holder?.workspace) }
  })
  const { workspace, hosted } = found
  if (hosted?.state === 'ACTIVE' && hosted.connectionId) {
    // Its sender tries again for days, and would strike an address off that is nobody's.
    if (hosted.isClosed) throw refuseForNow('This address takes no mail just now')
    return { kind: 'MAILBOX', address, workspace: hosted.workspace, connectionId: hosted.connectionId }
  }
  if (hosted && hosted.state !== 'RESERVED') throw refuseMail('This address takes no mail now')
  if (forOwner.includes(name)) return { kind: 'OWNER', address, workspace }
  for (const [at, { find }] of offeredAddresses.entries()) {
    const target = await find({ name, domain }, { change, settings })
    if (target !== undefined) return { kind: 'OFFERED', address, at, target }
  }
  throw refuseMail('There is nobody with this address')
}
