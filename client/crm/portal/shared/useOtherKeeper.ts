import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'

/** Who looks after a customer, by name, for whoever may not change that customer themselves. */
export function useOtherKeeper(customer_id: string) {
  const { user } = useAuth()
  const access = useOptionalWorkspaceAccess()
  const personOf = usePersonOf()
  const { record: customer } = useRecord('CrmCustomer', customer_id)
  const isOther = !!customer && customer.owner_email !== user?.email && !access?.isAdminLike
  return isOther ? personOf(customer.owner_email).name : undefined
}
