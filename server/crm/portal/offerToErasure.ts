import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { ERASED_ADDRESS, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

/** The account is that of the person, and stays theirs. */
const closed = (revoked_at: string | null | undefined) => ({
  label: ERASED_NAME,
  email: ERASED_ADDRESS,
  ...(!revoked_at && { revoked_at: new Date().toISOString() }),
})

offerErasure({
  kind: 'PortalInvite',
  find: ({ ids }) => ({ customer_id: ids }),
  empty: ({ revoked_at }) => closed(revoked_at),
})
offerErasure({
  kind: 'PortalPrincipal',
  find: ({ ids }) => ({ customer_id: ids }),
  empty: ({ revoked_at }) => closed(revoked_at),
})
