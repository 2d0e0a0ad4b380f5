/*
 * Changes the owner, the team, the readers and the editors of a service account in one dialog. The
 * draft begins with what the account has now, the fields for people write into it through
 * `replace`, and saving sends the whole draft together with the account's id and revision.
 */
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { shareServiceAccount } from '#client/crm/operations/agreements/data.ts'
import { EvidenceField } from '#client/crm/operations/agreements/EvidenceField.tsx'
import { ColleaguesNotice, GrantFields, OwnerFields } from '#client/crm/records/shared/people/PeopleFields.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface AccountAccessProps {
  account: RecordOf<'CrmServiceAccount'>
  onClose: () => void
}

/** Who has a service account, and which colleagues know of it. */
export function AccountAccess({ account, onClose }: AccountAccessProps) {
  const t = useText()
  const { id: account_id, record_revision: revision, name, owner_email } = account
  // The defaults give the draft and the people fields a null or an empty list to start from where
  // the account lacks these values.
  const { team_id = null, reader_emails = [], editor_emails = [] } = account
  // CoverageForm and PublishAgreement use the same draft kind, so the key has to name both the
  // operation and the account to keep their drafts apart.
  const draft = useCrmDraft(
    'SERVICE_AGREEMENT',
    { owner_email, team_id, reader_emails, editor_emails, evidence: '' },
    `ACCESS ${account_id}`,
  )
  const { fields, replace, request } = draft
  const evidence = fields.evidence.trim()
  // A reason alone is no change: Save stays off until something about the people differs. Here,
  // unlike in CoverageForm, an empty reason does not hold back saving.
  const isChanged = Object.keys(draft.changes).some(field => field !== 'evidence')
  return (
    <DraftDialog
      title={t('Manage account access')}
      description={t('Nobody else sees this service account and its agreements.')}
      saveLabel={t('Save')}
      canSave={isChanged}
      draft={draft}
      save={() => request.send(shareServiceAccount, { account_id, revision, ...fields, evidence }, name)}
      onClose={onClose}
      className="rd-dialog--long"
    >
      <CrmCurrentVersionNotice draft={draft} />
      <ColleaguesNotice />
      <OwnerFields saved={owner_email} value={fields} onChange={replace} />
      <div className="grid gap-sm">
        <span className="rd-label">{t('Who can see this account')}</span>
        <GrantFields owner_email={fields.owner_email} value={fields} onChange={replace} />
      </div>
      <EvidenceField value={fields.evidence} onChange={text => replace({ evidence: text })} />
    </DraftDialog>
  )
}
