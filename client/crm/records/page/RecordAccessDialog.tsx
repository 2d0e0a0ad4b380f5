import { useEffect } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/records/page/copy.ts'
import { ColleaguesNotice, GrantFields, OwnerFields } from '#client/crm/records/shared/PeopleFields.tsx'
import { assignRecord, type RecordAccess, shareRecord } from '#client/crm/records/shared/recordPeople.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface Props {
  record: RecordOf<'CrmRecord'>
  onClose: () => void
}

/** Who has a record, or who reads and edits it beside them. */
export default function RecordAccessDialog({ record_id, mode, onClose }: RecordAccess & { onClose: () => void }) {
  const { record, isLoading, error } = useRecord('CrmRecord', record_id)
  const isGone = !record && !isLoading && !error
  useEffect(() => {
    if (isGone) onClose()
  }, [isGone, onClose])
  if (!record) return null
  return mode === 'sharing' ? <IndividualAccess {...{ record, onClose }} /> : <OwnerAndTeam {...{ record, onClose }} />
}

function OwnerAndTeam({ record, onClose }: Props) {
  const t = useText()
  const { id: record_id, record_revision: revision, title, owner_email, team_id = null } = record
  const draft = useCrmDraft('CRM_ASSIGNMENT', { owner_email, team_id }, record_id)
  const { fields, request, replace } = draft
  return (
    <DraftDialog
      title={t('Owner and team')}
      description={t('These permissions apply to this record. A job title alone does not grant access.')}
      saveLabel={t('Save')}
      canSave={!!fields.owner_email && draft.isChanged}
      draft={draft}
      save={() => request.send(assignRecord, { record_id, revision, ...fields }, title)}
      onClose={onClose}
    >
      <Notice>
        {t('Transferring ownership can remove your own access. Previous owners are not automatically retained.')}
      </Notice>
      <CrmCurrentVersionNotice draft={draft} />
      <ColleaguesNotice />
      <OwnerFields saved={owner_email} value={fields} onChange={replace} />
    </DraftDialog>
  )
}

function IndividualAccess({ record, onClose }: Props) {
  const t = useText()
  const { id: record_id, record_revision: revision, title, owner_email } = record
  const { reader_emails = [], editor_emails = [] } = record
  const draft = useCrmDraft('CRM_SHARING', { reader_emails, editor_emails }, record_id)
  const { fields, request, replace } = draft
  return (
    <DraftDialog
      title={t('Individual access')}
      description={t('These permissions apply to this record. A job title alone does not grant access.')}
      saveLabel={t('Save')}
      canSave={draft.isChanged}
      draft={draft}
      save={() => request.send(shareRecord, { record_id, revision, ...fields }, title)}
      onClose={onClose}
    >
      <CrmCurrentVersionNotice draft={draft} />
      <ColleaguesNotice />
      <GrantFields owner_email={owner_email} value={fields} onChange={replace} />
    </DraftDialog>
  )
}
