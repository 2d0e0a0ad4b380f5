import { z } from 'zod'
import { HOSTED_STATES } from '#common/email/hosting/records.ts'
import { feature } from '#server/core/feature.ts'

const id = z.string().min(1).max(200)

/** Takes mail itself, and gives people addresses for it. */
export default feature({}, f => {
  f.record('HostedResource', {
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    index: ['address', 'connectionId'],
    skipsTrash: true,
    fields: {
      kind: z.enum(['MAILBOX', 'ALIAS']),
      state: z.enum(HOSTED_STATES),
      revision: z.int().min(0),
      address: z.string().max(320),
      domainName: z.string().max(253),
      domainId: id.nullish(),
      name: z.string().max(160),
      ownerUserId: id,
      allowedUserIds: z.array(id).max(5000),
      isShared: z.boolean(),
      connectionId: id.nullish(),
    },
  })
})
