/*
 * Places a legal hold or releases one, in the same form. Whether a current hold is given decides
 * the titles, whether the scope can be chosen, and which fields are sent. Both ways need an
 * approval reference and go through saveLegalHold under one request.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { saveLegalHold } from '#client/crm/lifecycle/data.ts'
import { ReferenceField } from '#client/crm/lifecycle/ReferenceField.tsx'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

/**
 * The caller mounts the dialog to open it and unmounts it in onClose, so the fields start empty
 * each time.
 */
interface LegalHoldDialogProps {
  /** The hold that is released. Without one, somebody places a new one. */
  current?: RecordOf<'CrmLegalHold'>
  onClose: () => void
}

export function LegalHoldDialog({ current, onClose }: LegalHoldDialogProps) {
  const t = useText()
  const request = useRequest('LIFECYCLE_HOLD')
  // Empty stands for the entire workspace, which is also where the form starts.
  const [customer, setCustomer] = useState('')
  const [approvalReference, setApprovalReference] = useState('')
  // A release names the hold and the revision that was on screen, and placing one names only the
  // scope. The empty choice is sent as null, the value that the lists read as a hold on everybody.
  const asked = current ? { hold_id: current.id, revision: current.record_revision } : { customer_id: customer || null }
  return (
    <FormDialog
      title={current ? t('Review hold release') : t('Create legal hold')}
      description={t(
        'The hold remains in immutable history. A release needs its current version and approval reference.',
      )}
      saveLabel={current ? t('Release reviewed hold') : t('Place hold')}
      canSave={!!approvalReference.trim()}
      request={request}
      save={() => request.send(saveLegalHold, { ...asked, approvalReference })}
      onClose={onClose}
    >
      {!current && (
        <CustomerField
          withArchived
          label={t('Hold scope')}
          none={t('Entire workspace')}
          value={customer}
          onChange={setCustomer}
        />
      )}
      <ReferenceField label={t('Hold approval reference')} value={approvalReference} onChange={setApprovalReference} />
    </FormDialog>
  )
}
