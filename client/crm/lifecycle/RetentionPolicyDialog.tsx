/*
 * Edits the retention policy and publishes the result as one request. The days and the switch
 * start from the current policy, while the three references start empty and have to be written
 * anew. Saving needs both complete fields and the tick that the policy was reviewed. The revision
 * that the form started from goes along with the new values.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { saveRetentionPolicy } from '#client/crm/lifecycle/data.ts'
import { ErasureBoundaries } from '#client/crm/lifecycle/ErasureBoundaries.tsx'
import { ReferenceField } from '#client/crm/lifecycle/ReferenceField.tsx'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import { MOST_RETENTION_DAYS } from '#common/crm/lifecycle/records.ts'

/**
 * Without a current policy this is the first one, and revision 0 is sent.
 */
interface RetentionPolicyDialogProps {
  current?: RecordOf<'CrmRetentionPolicy'>
  onClose: () => void
}

/** Publishes a version of the policy. Each has references of its own. */
export function RetentionPolicyDialog({ current, onClose }: RetentionPolicyDialogProps) {
  const t = useText()
  const request = useRequest('LIFECYCLE_POLICY')
  // Null is an empty field. A first policy starts that way, so that somebody has to enter the
  // number and no default passes for advice.
  const [retentionDays, setRetentionDays] = useState(current?.retentionDays ?? null)
  // A policy that was switched off stays off here, because ?? replaces only null and undefined.
  // Only a first policy starts switched on.
  const [enabled, setEnabled] = useState(current?.enabled ?? true)
  const [approvalReference, setApprovalReference] = useState('')
  const [protectedReference, setProtectedReference] = useState('')
  const [backupReference, setBackupReference] = useState('')
  // Gathered once, for the review, the check for completeness and the request alike. The keys are
  // sent as they are, so renaming one changes the request.
  const references = { approvalReference, protectedReference, backupReference }
  // Takes all the values that can be edited here, as the tick stands for exactly these. A new
  // field of the form belongs in this list too.
  const [isReviewed, setIsReviewed] = useReview(retentionDays, enabled, references)
  // Compared with null and not by truthiness, so 0 days would count as filled in. A reference of
  // nothing but spaces does not. The assertion on retentionDays in save rests on this check,
  // because canSave includes it.
  const isWhole = retentionDays !== null && Object.values(references).every(text => text.trim())
  // Both conditions are needed: a ticked box with one reference missing cannot be saved, and
  // neither can a full form without the tick.
  return (
    <FormDialog
      title={t('Review retention policy')}
      description={t(
        'Publish an explicit version approved by your business. No legal retention interval is supplied by the application.',
      )}
      saveLabel={t('Publish policy version')}
      canSave={isReviewed && isWhole}
      request={request}
      save={() =>
        request.send(saveRetentionPolicy, {
          revision: current?.revision ?? 0,
          enabled,
          retentionDays: retentionDays!,
          ...references,
        })
      }
      onClose={onClose}
    >
      <FormField label={t('Minimum retention days after the latest identity change or archive')}>
        <WholeNumberInput isField max={MOST_RETENTION_DAYS} value={retentionDays} onChange={setRetentionDays} />
      </FormField>
      <ReferenceField
        label={t('Business policy approval reference')}
        value={approvalReference}
        onChange={setApprovalReference}
      />
      <ReferenceField
        label={t('Protected evidence policy reference')}
        value={protectedReference}
        onChange={setProtectedReference}
      />
      <ReferenceField
        label={t('Independent protected backup journal reference')}
        value={backupReference}
        onChange={setBackupReference}
      />
      <Checkbox checked={enabled} onCheckedChange={setEnabled}>
        {t('Allow reviewed erasure under this policy')}
      </Checkbox>
      <ErasureBoundaries />
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed the approved policy and its exact boundaries')}
      </Checkbox>
    </FormDialog>
  )
}
