/*
 * Sets the coverage state of a service account and whether it is archived, apart from any dates
 * agreed. The draft starts from the account, and Save opens only for a real change with a reason.
 * The request carries the draft, the trimmed reason, and the account's id and revision.
 */
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { changeCoverage } from '#client/crm/operations/agreements/data.ts'
import { EvidenceField } from '#client/crm/operations/agreements/EvidenceField.tsx'
import { useAgreementWords } from '#client/crm/operations/agreements/useAgreementWords.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { COVERAGE_STATES } from '#common/crm/operations/agreements/records.ts'

interface CoverageFormProps {
  account: RecordOf<'CrmServiceAccount'>
  onClose: () => void
}

/** Whether the customer gets what is agreed, whatever its dates say. */
export function CoverageForm({ account, onClose }: CoverageFormProps) {
  const t = useText()
  const { states } = useAgreementWords()
  const { id: account_id, record_revision: revision, name, coverage_state, archived_at } = account
  // The account keeps archiving as a moment, but the form needs only yes or no, so the draft holds
  // a boolean. The comparison for Save has to turn `archived_at` into a boolean in the same way.
  const draft = useCrmDraft(
    'SERVICE_AGREEMENT',
    { coverage_state, archived: !!archived_at, evidence: '' },
    `LIFECYCLE ${account_id}`,
  )
  const { fields, update, request } = draft
  // Blanks alone become an empty text, which keeps Save off. In the request this value stands
  // after the spread of `fields`, so it replaces the untrimmed one.
  const evidence = fields.evidence.trim()
  // Save compares the draft with the account rather than asking whether a field was touched:
  // ticking Archived and unticking it again leaves nothing to save, even with a reason typed.
  return (
    <DraftDialog
      title={t('Review coverage state')}
      description={t('Earlier tickets stay as they are. New ones get it only while the customer is covered.')}
      saveLabel={t('Save')}
      canSave={!!evidence && (fields.coverage_state !== coverage_state || fields.archived !== !!archived_at)}
      draft={draft}
      save={() => request.send(changeCoverage, { account_id, revision, ...fields, evidence }, name)}
      onClose={onClose}
    >
      <CrmCurrentVersionNotice draft={draft} />
      <ChoiceField
        label={t('Current coverage')}
        value={fields.coverage_state}
        onChange={state => update('coverage_state', state)}
        options={COVERAGE_STATES.map(state => [state, states[state]])}
      />
      <Checkbox checked={fields.archived} onCheckedChange={archived => update('archived', archived)}>
        {t('Archived')}
      </Checkbox>
      <EvidenceField value={fields.evidence} onChange={text => update('evidence', text)} />
    </DraftDialog>
  )
}
