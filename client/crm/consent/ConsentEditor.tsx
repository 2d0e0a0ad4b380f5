import { useText } from '#client/crm/consent/copy.ts'
import { saveConsent } from '#client/crm/consent/data.ts'
import { useConsents } from '#client/crm/consent/useConsents.ts'
import { useConsentWords } from '#client/crm/consent/useConsentWords.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { ClosedNotice } from '#client/crm/records/shared/ClosedNotice.tsx'
import { useEditedRecord } from '#client/crm/records/shared/useEditedRecord.ts'
import { WaitingEditor } from '#client/crm/records/shared/WaitingEditor.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { CONSENT_STATUSES, type ConsentCase, consentStatus, lastStop } from '#common/crm/consent/consentStatus.ts'

interface ConsentEditorProps {
  asked: ConsentCase
  onClose: () => void
}

/** Notes what a customer has said of messages to a number or an address of theirs, and how that is known. */
export default function ConsentEditor({ asked, onClose }: ConsentEditorProps) {
  const { contact_key } = asked
  const { record, isGone, ...from } = useEditedRecord('CrmCustomer', asked.customer_id)
  const { consents, isUnread, error, reload } = useConsents([contact_key])
  if (!record) return <WaitingEditor from={from} onClose={onClose} />
  if (isUnread) return <WaitingEditor from={{ isLoading: !error, error, reload }} onClose={onClose} />
  return <ConsentForm customer={record} isGone={isGone} consents={consents} asked={asked} onClose={onClose} />
}

interface ConsentFormProps extends ConsentEditorProps {
  customer: RecordOf<'CrmCustomer'>
  isGone: boolean
  consents: RecordOf<'CrmConsent'>[]
}

function ConsentForm({ customer, isGone, consents, asked, onClose }: ConsentFormProps) {
  const t = useText()
  const words = useConsentWords()
  const { instant } = useCrmFormatters()
  const { customer_id, contact_key, channel, purpose } = asked
  const own = consents.find(
    each => each.customer_id === customer_id && each.channel === channel && each.purpose === purpose,
  )
  const standing = consentStatus(consents, asked)
  const draft = useCrmDraft(
    'CRM_CONSENT',
    { status: standing, evidence: '' },
    [customer_id, contact_key, channel, purpose].join(' '),
  )
  const { fields, request } = draft
  const contact = customer.contact_points?.find(({ normalized_value }) => normalized_value === contact_key)
  // After an opt-out, only a review permits messages again.
  const isStopped = standing !== 'OPTED_IN' && !!lastStop(consents, asked)
  const mayPermit = purpose !== 'ALL' && !isStopped
  const offered = CONSENT_STATUSES.filter(status => status !== 'OPTED_IN' || mayPermit)
  const evidence = fields.evidence.trim()
  const said = { ...asked, status: fields.status, evidence, revision: own?.record_revision }
  return (
    <DraftDialog
      title={t('Record messaging consent')}
      description={
        <>
          <bdi dir="ltr">{contact?.value ?? contact_key}</bdi> · <bdi>{customer.name}</bdi> · {words.purposes[purpose]}
        </>
      }
      saveLabel={t('Save')}
      canSave={!!evidence && offered.includes(fields.status)}
      draft={draft}
      save={() => request.send(saveConsent, said, customer.name)}
      onClose={onClose}
    >
      <ClosedNotice record={customer} isGone={isGone} />
      <CrmCurrentVersionNotice draft={draft} />
      <ChoiceField
        label={t('Consent status')}
        value={fields.status}
        onChange={status => draft.update('status', status)}
        options={offered.map(status => [status, words.statuses[status]])}
        hint={
          isStopped && purpose !== 'ALL'
            ? t('After an opt-out, an owner or admin reviews a re-subscription.')
            : undefined
        }
      />
      <FormField
        label={t('Evidence, method and time of customer instruction')}
        hint={t(
          'Contact verification or an incoming message does not establish consent. An opt-out suppresses this destination for this channel across the workspace.',
        )}
      >
        <Textarea
          dir="auto"
          rows={5}
          maxLength={4000}
          value={fields.evidence}
          onChange={event => draft.update('evidence', event.target.value)}
        />
      </FormField>
      {own && (
        <p className="text-muted">
          {t('Noted on {0}:', instant(own.updated_date, { dateStyle: 'medium' }))} <bdi>{own.evidence}</bdi>
        </p>
      )}
    </DraftDialog>
  )
}
