/*
 * Transfers one customer profile to another owner, with a written reason. The dialog works from
 * the record that useEditedRecord gives and falls back on the one it was opened with. The revision
 * of that record travels with the request, next to the new owner and the evidence.
 */
import { useText } from '#client/crm/customers/copy.ts'
import { transferCustomer } from '#client/crm/customers/data.ts'
import { NewOwnerFields } from '#client/crm/customers/identity/NewOwnerFields.tsx'
import { useEditedRecord } from '#client/crm/records/shared/useEditedRecord.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface OwnershipTransferDialogProps {
  customer: RecordOf<'CrmCustomer'>
  onClose: () => void
}

export default function OwnershipTransferDialog({ customer, onClose }: OwnershipTransferDialogProps) {
  const t = useText()
  // The default applies only while the hook has no record, so there is a name and an owner to show
  // from the first render.
  const { record = customer } = useEditedRecord('CrmCustomer', customer.id)
  // All four values come from the same record, so the revision sent belongs to the owner shown and
  // not to an older copy in the props.
  const { id: customer_id, name, owner_email: owner, record_revision: revision } = record
  // Starts with the present owner, which keeps saving off until another is chosen. The comparison
  // in canSave uses the current record: if the chosen colleague has become the owner in the
  // meantime, it turns off again.
  const draft = useCrmDraft('CRM_CUSTOMER', { owner_email: owner, evidence: '' }, `owner ${customer_id}`)
  const { owner_email, evidence } = draft.fields
  return (
    <DraftDialog
      title={t('Transfer customer identity ownership')}
      description={t(
        'Choose an existing colleague in this workspace. Sales and support records retain their separate owners and access.',
      )}
      saveLabel={t('Transfer ownership')}
      canSave={owner_email !== owner && !!evidence.trim()}
      draft={draft}
      save={() => draft.request.send(transferCustomer, { customer_id, revision, owner_email, evidence }, name)}
      onClose={onClose}
    >
      <Notice>
        {t(
          'Transferring ownership can remove your ability to edit this identity. Authorized CRM colleagues can still view its shared contact card.',
        )}
      </Notice>
      <CrmCurrentVersionNotice draft={draft} />
      <NewOwnerFields owner={owner} value={draft.fields} onChange={draft.update} />
    </DraftDialog>
  )
}
