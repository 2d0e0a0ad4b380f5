import type { RecordOf } from '#common/core/records.ts'
import { PROOF_DAYS, RESERVATION_DAYS } from '#common/email/domains/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { openDns } from '#server/core/dns.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { saveSecret } from '#server/core/outside/secrets.ts'
import type { Settings } from '#server/core/settings.ts'
import { textIn } from '#server/email/domains/copy.ts'
import { observeDns } from '#server/email/domains/observeDns.ts'
import { findHolder } from '#server/email/domains/queries.ts'
import { inDays } from '#server/email/setup/inDays.ts'
import { makeSigningKey } from '#server/email/shared/signingKey.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

type Domain = RecordOf<'HostedDomain'>
interface Place {
  workspace: string
  id: string
}
interface Around extends Pick<Changing, 'change'> {
  settings: Settings
  dns: ReturnType<typeof openDns>
}

/** Looks at all domains once a day, so that a proof holds for as long as its record stands. */
export const lookAtDomains = job('lookAtDomains', { everyMinutes: 24 * 60 })
export const lookAtDomain = job<Place>('lookAtDomain', { mostAtOnce: 3, about: 'id' })

const hasPassed = ({ heldUntil }: Domain) => Date.parse(heldUntil) <= Date.now()

const news = {
  LAPSED: '{0}: proof lapsed',
  LOST: '{0}: proved by another workspace',
  ENDED: '{0}: reservation ended',
} as const
const advice = {
  LAPSED: 'Put its TXT record back. Mail goes on until somebody else proves the domain.',
  LOST: 'Its addresses here get no more mail. What they have got stays here.',
  ENDED: 'Nobody has proved within seven days whose it is. You can reserve it again.',
} as const

/** Tells the owner of a workspace what has become of its domain by itself. */
async function tellOwner(c: Changing, workspace: string, { name }: Domain, what: keyof typeof news) {
  const { owner_email } = await c.systemIn(workspace).get('Workspace', workspace)
  const owners = await findPeople(c.queries, owner_email ? [owner_email] : [])
  await c.start(notify, {
    to: owners.map(({ id }) => id),
    event: 'reports',
    type: `DOMAIN_${what}`,
    title: inEachLanguage(language => textIn(language)(news[what], name)),
    message: inEachLanguage(language => textIn(language)(advice[what])),
    url: '/WorkspaceSettings?section=emailHosting',
    workspace,
  })
}

/** Whoever proves a domain has it, unless another workspace has a proof that still holds. */
async function proveDomain(c: Changing, { id }: Place, domain: Domain) {
  const holder = await findHolder(c.queries, domain.name)
  if (holder && holder.id !== id) {
    const theirs = await c.systemIn(holder.workspace).get('HostedDomain', holder.id)
    if (!hasPassed(theirs)) return { heldUntil: inDays(RESERVATION_DAYS) } // it can be proved once theirs has lapsed
    const { revision } = theirs
    const lost = { ownership: 'UNVERIFIED', heldUntil: inDays(RESERVATION_DAYS), revision: revision + 1 } as const
    await c.systemIn(holder.workspace).update('HostedDomain', holder.id, lost)
    await tellOwner(c, holder.workspace, theirs, 'LOST')
  }
  const revision = domain.revision + (domain.ownership === 'VERIFIED' ? 0 : 1)
  return { ownership: 'VERIFIED', heldUntil: inDays(PROOF_DAYS), revision } as const
}

const looks = new Map<string, Promise<Domain>>()

/** Asks the DNS about a domain, and goes by what it says. Those who ask at the same moment share the answer. */
export function observeDomain(around: Around, place: Place) {
  const { id } = place
  const look = looks.get(id) ?? lookAtDns(around, place).finally(() => looks.delete(id))
  looks.set(id, look)
  return look
}

async function lookAtDns({ change, settings, dns }: Around, place: Place) {
  const { workspace, id } = place
  const before = await change(c => c.systemIn(workspace).get('HostedDomain', id))
  const made = settings.HOSTED_MAIL && !before.signing ? await makeSigningKey() : undefined
  const signing = before.signing ?? made?.signing
  const observations = await observeDns(dns, { ...before, signing })
  return change(async c => {
    await waitForTurn(c.queries, `domain ${before.name}`)
    const domain = await c.systemIn(workspace).get('HostedDomain', id)
    if (made && !domain.signing) await saveSecret(c.queries, settings, id, made.privateKey)
    const isProved = observations.OWNERSHIP.status === 'MATCH' && domain.state !== 'RELEASED'
    return c.systemIn(workspace).update('HostedDomain', id, {
      ...(isProved && (await proveDomain(c, place, domain))),
      signing: domain.signing ?? signing,
      observations,
      observedAt: new Date().toISOString(),
    })
  })
}

/** Ends what nobody has proved in time. */
export async function endWhatHasPassed(c: Changing, { workspace, id }: Place) {
  const inside = c.systemIn(workspace)
  const domain = await inside.get('HostedDomain', id)
  // Where the DNS has not answered, nobody knows whether the record stands.
  if (!hasPassed(domain) || domain.observations?.OWNERSHIP?.status !== 'MISSING') return
  const revision = domain.revision + 1
  if (domain.ownership === 'VERIFIED') {
    await inside.update('HostedDomain', id, { ownership: 'EXPIRED', revision })
    await tellOwner(c, workspace, domain, 'LAPSED')
  }
  if (domain.ownership === 'UNVERIFIED') {
    await releaseDomain(c, { workspace, id })
    await tellOwner(c, workspace, domain, 'ENDED')
  }
}

const released = {
  state: 'RELEASED',
  ownership: 'UNVERIFIED',
  activatedAt: null,
  observations: null,
  observedAt: null,
} as const

/** What has no addresses is forgotten. Where there are some, their mail stays, and they work again once the domain is proved again. */
export async function releaseDomain(c: Changing, { workspace, id }: Place) {
  const inside = c.systemIn(workspace)
  const [address] = await inside.list('HostedResource', { query: { domainId: id }, limit: 1 })
  if (!address) return inside.remove('HostedDomain', id)
  await inside.update('HostedDomain', id, ({ revision }) => ({ ...released, revision: revision + 1 }))
}
