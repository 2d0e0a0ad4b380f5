import { z } from 'zod'
import * as functions from '#common/email/domains/functions.ts'
import {
  DOMAIN_OPERATIONS,
  DOMAIN_STATES,
  OBSERVATION_STATES,
  OWNERSHIP_STATES,
} from '#common/email/domains/records.ts'
import { member, on, owner } from '#server/core/access.ts'
import { createRateLimit } from '#server/core/accounts/createRateLimit.ts'
import { openDns } from '#server/core/dns.ts'
import { feature } from '#server/core/feature.ts'
import {
  listHostedDomains,
  operateDomain,
  reserveDomain,
  reviewDomainLifecycle,
} from '#server/email/domains/domains.ts'
import { endWhatHasPassed, lookAtDomain, lookAtDomains, observeDomain } from '#server/email/domains/observeDomain.ts'

const id = z.string().min(1).max(400)
const text = z.string().max(1000)
/** So often somebody asks the DNS in a quarter of an hour: each time that is five questions to servers of others. */
const MOST_LOOKS = 60
const observation = z
  .object({
    status: z.enum(OBSERVATION_STATES),
    ownerName: text.optional(),
    records: z.array(z.union([z.string().max(5000), z.object({ priority: z.int(), exchange: text })])),
  })
  .optional()

/** Domains on which workspaces give out addresses: whose they are, and what their DNS says. */
export default feature(functions, f => {
  const { settings } = f
  const dns = openDns(settings)
  const limitLooks = createRateLimit({ most: MOST_LOOKS })
  f.record('HostedDomain', {
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    skipsTrash: true,
    index: ['name'],
    fields: {
      name: z.string().max(253),
      state: z.enum(DOMAIN_STATES),
      ownership: z.enum(OWNERSHIP_STATES),
      challenge: text,
      heldUntil: z.iso.datetime(),
      activatedAt: z.iso.datetime().nullish(),
      revision: z.int().min(0),
      observedAt: z.iso.datetime().nullish(),
      observations: z
        .object({
          OWNERSHIP: observation,
          MX: observation,
          SPF: observation,
          DKIM: observation,
          DMARC: observation,
        })
        .nullish(),
      signing: z.object({ selector: text, publicKey: text }).nullish(),
    },
  })

  f.function('listHostedDomains', { input: { workspace_id: id.optional() }, access: member }, (_, c) =>
    listHostedDomains(c, settings),
  )
  f.function('reserveDomain', { input: { name: text }, access: owner, once: 'HOSTED_DOMAIN' }, async (asked, c) => {
    limitLooks(c.caller.account)
    const domain = await reserveDomain(asked, c, settings)
    await c.start(lookAtDomain, { workspace: c.caller.workspace, id: domain.id }) // its key is made then
    return domain
  })
  f.function(
    'observeDomain',
    {
      input: { domain_id: id },
      access: [owner, on('HostedDomain', 'domain_id', 'MANAGE')],
      once: 'HOSTED_DOMAIN',
      inSteps: true,
    },
    ({ domain_id }, c) => {
      limitLooks(c.caller.account)
      return observeDomain({ change: c.change, settings, dns }, { workspace: c.caller.workspace, id: domain_id })
    },
  )
  const change = { domain_id: id, revision: z.int(), operation: z.enum(DOMAIN_OPERATIONS) }
  f.function('reviewDomainLifecycle', { input: change, access: owner }, (asked, c) =>
    reviewDomainLifecycle(asked, c, settings),
  )
  f.function(
    'operateDomain',
    { input: { ...change, reviewHash: z.string().max(100) }, access: owner, once: 'HOSTED_DOMAIN' },
    (asked, c) => operateDomain(asked, c, settings),
  )

  f.job(lookAtDomains, (_, { forEachRecord }) =>
    forEachRecord('HostedDomain', { state: ['ACTIVE', 'SUSPENDED'] }, ({ id }, c) =>
      c.start(lookAtDomain, { workspace: c.caller.workspace, id }),
    ),
  )
  f.job(lookAtDomain, async (place, { change }) => {
    await observeDomain({ change, settings, dns }, place)
    await change(c => endWhatHasPassed(c, place))
  })
})
