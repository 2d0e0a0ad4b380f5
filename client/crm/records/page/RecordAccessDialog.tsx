import { useEffect } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { IndividualAccess } from '#client/crm/records/shared/people/IndividualAccess.tsx'
import { OwnerAndTeam } from '#client/crm/records/shared/people/OwnerAndTeam.tsx'
import { StayingQuotations } from '#client/crm/records/shared/people/StayingQuotations.tsx'
import { assignRecord, type RecordAccess, shareRecord } from '#client/crm/records/shared/recordPeople.ts'
import { useRecordLevels } from '#client/crm/records/shared/useRecordLevel.ts'

/** Who has a record, or who reads and edits it beside them. */
export default function RecordAccessDialog({ record_id, mode, onClose }: RecordAccess & { onClose: () => void }) {
  const { record, isLoading, error } = useRecord('CrmRecord', record_id)
  const levelOf = useRecordLevels()
  const isGone = !record && !isLoading && !error
  useEffect(() => {
    if (isGone) onClose()
  }, [isGone, onClose])
  if (!record) return null
  const { record_revision: revision, title } = record
  const { canShare, canGive } = levelOf(record)
  return mode === 'sharing' ? (
    <IndividualAccess
      of={record}
      family="CRM_SHARING"
      save={(fields, send) => send(shareRecord, { record_id, revision, ...fields }, title)}
      onClose={onClose}
    />
  ) : (
    <OwnerAndTeam
      of={record}
      // Whoever only edits it through its team gives it to somebody there.
      canGive={canShare ? undefined : canGive}
      family="CRM_ASSIGNMENT"
      save={(fields, send) => send(assignRecord, { record_id, revision, ...fields }, title)}
      onClose={onClose}
    >
      <StayingQuotations of={[record]} />
    </OwnerAndTeam>
  )
}
