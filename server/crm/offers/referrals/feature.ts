import { z } from 'zod'
import * as functions from '#common/crm/offers/referrals/functions.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { proposeReferral, readPortalReferrals } from '#server/crm/offers/referrals/proposeReferral.ts'
import { joined } from '#server/crm/portal/shared/openPortal.ts'
import { place } from '#server/crm/portal/shared/place.ts'

const name = z.string().trim().min(1).max(160)

/** Customers tell of others who may need something too. */
export default feature(functions, f => {
  f.record('PortalReferral', {
    fields: { record_id: id, principal_id: id, customer_id: id, name },
    parent: { CrmRecord: 'record_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    isReadWithParent: true,
    index: ['principal_id'],
    skipsTrash: true,
  })
  f.function('readPortalReferrals', { input: place, access: joined }, readPortalReferrals)
  f.function(
    'proposeReferral',
    {
      input: { ...place, name, contact: z.string().trim().min(3).max(320), permission: z.literal(true) },
      access: joined,
      once: 'PORTAL_PARTNER_REFERRAL',
    },
    proposeReferral,
  )
})
