import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useArchiveWords } from '#client/crm/customers/shared/useArchiveWords.ts'
import { useText } from '#client/crm/portal/copy.ts'
import { CustomerNotice } from '#client/crm/portal/shared/CustomerNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'

/** For what customers get on a page of their own, while nobody has joined it. Only whoever looks after them invites them there. */
export function InviteFirst({ customer_id }: { customer_id: string }) {
  const t = useText()
  const { user } = useAuth()
  const access = useOptionalWorkspaceAccess()
  const personOf = usePersonOf()
  const { record: customer } = useRecord('CrmCustomer', customer_id)
  const archived = useArchiveWords(customer_id)
  if (archived) return <CustomerNotice customer_id={customer_id}>{archived}</CustomerNotice>
  if (customer && customer.owner_email !== user?.email && !access?.isAdminLike)
    return (
      <Notice>
        {t(
          'First {0}, who looks after the customer, has to invite them to a page of their own.',
          personOf(customer.owner_email).name,
        )}
      </Notice>
    )
  return (
    <CustomerNotice customer_id={customer_id}>{t('First invite the customer to a page of their own.')}</CustomerNotice>
  )
}
