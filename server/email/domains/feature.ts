import { z } from 'zod'
import { DOMAIN_STATES, OBSERVATION_STATES, OWNERSHIP_STATES } from '#common/email/domains/records.ts'
import { feature } from '#server/core/feature.ts'

const text = z.string().max(1000)
const observation = z
  .object({
    status: z.enum(OBSERVATION_STATES),
    ownerName: text.optional(),
    records: z.array(z.union([z.string().max(5000), z.object({ priority: z.int(), exchange: text })])),
  })
  .optional()

/** Domains on which workspaces give out addresses: whose they are, and what their DNS says. */
export default feature({}, f => {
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
})
