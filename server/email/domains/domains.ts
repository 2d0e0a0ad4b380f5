import { randomBytes } from 'node:crypto'
import { domainToUnicode } from 'node:url'
import type { InputOf } from '#common/core/functions.ts'
import { setUpDns } from '#common/email/domains/dnsSetup.ts'
import { domainOperations } from '#common/email/domains/domainOperations.ts'
import type { DomainChange, HostedDomains } from '#common/email/domains/functions.ts'
import type * as functions from '#common/email/domains/functions.ts'
import { RESERVATION_DAYS } from '#common/email/domains/records.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import type { Settings } from '#server/core/settings.ts'
import {
  dnsNotReady,
  domainExists,
  domainOfPlatform,
  tooManyDomains,
  wrongDomain,
} from '#server/email/domains/errors.ts'
import { releaseDomain } from '#server/email/domains/observeDomain.ts'
import { readDomainName } from '#server/email/domains/readDomainName.ts'
import { inDays } from '#server/email/setup/inDays.ts'

const MOST_DOMAINS = 50

const targetOf = ({ HOSTED_MAIL }: Settings) => HOSTED_MAIL && { host: HOSTED_MAIL.host, spf: HOSTED_MAIL.spf }

export async function listHostedDomains(c: Reading, settings: Settings): Promise<HostedDomains> {
  const canManageDomains = c.caller.isOwner
  const items = canManageDomains ? await c.list('HostedDomain', { sort: 'name', limit: 1000 }) : []
  return {
    canManageDomains,
    target: targetOf(settings) ?? null,
    items: items.map(domain => ({ ...domain, displayName: domainToUnicode(domain.name) })),
  }
}

/** Several workspaces may reserve the same domain: only a proof keeps others out. */
export async function reserveDomain(
  { name: typed }: InputOf<typeof functions.reserveDomain>,
  c: Changing,
  { HOSTED_MAIL }: Settings,
) {
  const name = readDomainName(typed)
  if (!name) throw wrongDomain()
  const isOurs = (own: string) => name === own || name.endsWith(`.${own}`)
  if (HOSTED_MAIL?.domains.some(isOurs)) throw domainOfPlatform(name)

  const known = await c.list('HostedDomain', { limit: 1000 })
  const before = known.find(each => each.name === name)
  if (before && before.state !== 'RELEASED') throw domainExists(name)
  const reserved = { state: 'ACTIVE', ownership: 'UNVERIFIED', heldUntil: inDays(RESERVATION_DAYS) } as const
  if (before)
    return c.asSystem.update('HostedDomain', before.id, ({ revision }) => ({ ...reserved, revision: revision + 1 }))
  if (known.length >= MOST_DOMAINS) throw tooManyDomains(MOST_DOMAINS)
  return c.asSystem.create('HostedDomain', {
    id: fixedId('domain', c.caller.workspace, name),
    name,
    ...reserved,
    challenge: `ririda-domain=${randomBytes(20).toString('base64url')}`,
    revision: 1,
  })
}

async function takeDomain(c: Reading, { domain_id, revision, operation }: DomainChange) {
  const domain = await c.get('HostedDomain', domain_id)
  if (domain.revision !== revision || !domainOperations(domain).includes(operation)) throw stale()
  return domain
}

export async function reviewDomainLifecycle(asked: DomainChange, c: Reading, settings: Settings) {
  const domain = await takeDomain(c, asked)
  if (asked.operation === 'DOMAIN_ACTIVATE' && !setUpDns(domain, targetOf(settings), new Date()).activationReady)
    throw dnsNotReady(domain.name)
  const counts = await c.asSystem.count('HostedResource', 'state', { query: { domainId: domain.id } })
  const addresses = (counts.ACTIVE ?? 0) + (counts.SUSPENDED ?? 0)
  return { addresses, reviewHash: hashOfReview([asked, addresses]) }
}

export async function operateDomain(
  { reviewHash, ...asked }: InputOf<typeof functions.operateDomain>,
  c: Changing,
  settings: Settings,
) {
  if ((await reviewDomainLifecycle(asked, c, settings)).reviewHash !== reviewHash) throw stale()
  const { domain_id, operation, revision } = asked
  if (operation === 'DOMAIN_REVOKE') return releaseDomain(c, { workspace: c.caller.workspace, id: domain_id })
  const changed = {
    DOMAIN_ACTIVATE: { activatedAt: new Date().toISOString() },
    DOMAIN_SUSPEND: { state: 'SUSPENDED' },
    DOMAIN_RESUME: { state: 'ACTIVE' },
  } as const
  await c.asSystem.update('HostedDomain', domain_id, { ...changed[operation], revision: revision + 1 })
}
