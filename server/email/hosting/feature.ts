import { join } from 'node:path'
import { z } from 'zod'
import * as functions from '#common/email/hosting/functions.ts'
import { HOSTED_OPERATIONS, MOST_LOCAL_PART } from '#common/email/hosting/operations.ts'
import { ADDRESS_KINDS, HOSTED_STATES } from '#common/email/hosting/records.ts'
import { POLICY_OPERATIONS } from '#common/email/policies/records.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { followClosed } from '#server/core/reach/followClosed.ts'
import { followDisconnected, tellOfReturned } from '#server/email/hosting/aliases.ts'
import { serveHostedMailboxes } from '#server/email/hosting/openHostedMailbox.ts'
import { openMailHost } from '#server/email/hosting/openMailHost.ts'
import {
  chooseOwner,
  followLeavingOwners,
  followMailboxPeople,
  followTeams,
  listPossibleOwners,
} from '#server/email/hosting/owners.ts'
import {
  listHostedOperations,
  listHostedResources,
  operateHostedResource,
  readHostedMailOptions,
  reconcileHostedOperation,
  reserveHostedAddress,
  reviewHostedOperation,
} from '#server/email/hosting/resources.ts'
import { serveArrivals } from '#server/email/hosting/serveArrivals.ts'
import { policyFields } from '#server/email/policies/operatePolicy.ts'
import { usesEmail } from '#server/email/shared/usersOfMailbox.ts'

import.meta.glob('../../**/offerToMailHost.ts', { eager: true })

const workspace_id = z.string().optional()

/** Takes mail itself, and gives people addresses for it. */
export default feature(functions, f => {
  const { settings } = f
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
  f.record('HostedOperation', {
    parent: { HostedResource: 'resourceId' },
    read: 'MANAGE',
    write: 'SYSTEM',
    skipsTrash: true,
    fields: { resourceId: id, kind: z.string().max(100), outcome: z.enum(['PENDING', 'DONE', 'FAILED']) },
  })
  f.follow('MailboxConnection', followMailboxPeople)
  f.follow('Team', followTeams)
  followClosed(f, usesEmail, followLeavingOwners, tellOfReturned)
  f.follow('MailboxConnection', followDisconnected)

  f.function('readHostedMailOptions', { input: { workspace_id }, access: member }, (asked, c) =>
    readHostedMailOptions(asked, c, settings),
  )
  f.function('listHostedResources', { input: { workspace_id }, access: member }, listHostedResources)
  f.function(
    'reserveHostedAddress',
    {
      input: {
        workspace_id,
        platformDomainId: id.optional(),
        domainId: id.optional(),
        kind: z.enum(ADDRESS_KINDS),
        localPart: z.string().trim().min(1).max(MOST_LOCAL_PART),
        name: z.string().trim().min(1).max(160),
        ownerUserId: id,
        allowedUserIds: z.array(id).max(5000),
      },
      access: member,
      once: 'HOSTING_OPERATION',
    },
    (asked, c) => reserveHostedAddress(asked, c, settings),
  )
  f.function('listPossibleOwners', { input: { resource_id: id }, access: member }, listPossibleOwners)
  f.function(
    'chooseOwner',
    { input: { resource_id: id, revision: z.int(), ownerUserId: id }, access: member },
    chooseOwner,
  )
  const operation = {
    resource_id: id,
    revision: z.int(),
    domainRevision: z.int().optional(),
    kind: z.enum([...HOSTED_OPERATIONS, ...POLICY_OPERATIONS]),
    targetResourceId: id.optional(),
    ...policyFields,
  }
  f.function('reviewHostedOperation', { input: operation, access: member }, reviewHostedOperation)
  f.function(
    'operateHostedResource',
    { input: { ...operation, reviewHash: z.string().max(100) }, access: member, once: 'HOSTING_OPERATION' },
    (asked, c) => operateHostedResource(asked, c, settings),
  )
  f.function('listHostedOperations', { input: { resource_id: id }, access: member }, listHostedOperations)
  f.function('reconcileHostedOperation', { input: { operation_id: id }, access: member }, reconcileHostedOperation)

  const folder = join(settings.DATA_DIR, 'arrivals')
  serveArrivals(f, folder)
  serveHostedMailboxes(f)
  if (settings.HOSTED_MAIL) f.beside(({ change }) => openMailHost({ change, settings, folder }))
})
