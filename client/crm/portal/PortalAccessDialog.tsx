/*
 * Opens the invitations of a customer in a dialog, starting from no more than the customer's id.
 * The outer component loads the record and shows the loading or error state until it is there.
 * Only then is the inner one mounted, which finds the customer's profiles and decides whether this
 * person may invite.
 */
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useProfiles } from '#client/crm/customers/shared/useProfiles.ts'
import { useText } from '#client/crm/portal/copy.ts'
import PortalInvitations from '#client/crm/portal/PortalInvitations.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface PortalAccessDialogProps {
  customer_id: string
  onClose: () => void
}

/** Lets whoever writes in a chat have an account of their own, by way of the same invitation as everybody. */
export default function PortalAccessDialog({ customer_id, onClose }: PortalAccessDialogProps) {
  const t = useText()
  const { record: customer, error, reload } = useRecord('CrmCustomer', customer_id)
  // The dialog is open as long as it is mounted, so closing it means asking the parent to remove
  // it.
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[560px]">
        <DialogHeader>
          <DialogTitle>{t('Verified account handoff')}</DialogTitle>
          <DialogDescription>
            {t(
              'Invite the visitor through the existing verified customer-account workflow. This keeps the original customer and conversation.',
            )}
          </DialogDescription>
        </DialogHeader>
        {customer ? <Invitations customer={customer} /> : <UnreadRecords error={error} reload={reload} />}
      </DialogContent>
    </Dialog>
  )
}

/**
 * Separate from the dialog because useProfiles needs a loaded customer, and a hook cannot be
 * called conditionally.
 */
function Invitations({ customer: asked }: { customer: RecordOf<'CrmCustomer'> }) {
  const t = useText()
  const { user } = useAuth()
  const { isAdminLike } = useWorkspaceAccess()
  const { profiles } = useProfiles(asked)
  // From here on the first profile counts, not the record that was asked for: its owner and
  // archive date decide. This relies on useProfiles giving at least one profile on the first
  // render too.
  const customer = profiles[0]!
  // Being an admin or the owner is enough while the customer is active; once archived, neither can
  // invite.
  const canEdit = (isAdminLike || customer.owner_email === user?.email) && !customer.archived_at
  return canEdit ? (
    <PortalInvitations customer={customer} profiles={profiles} canEdit />
  ) : (
    <Notice>{t('Whoever owns this customer can invite them.')}</Notice>
  )
}
