import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/consent/copy.ts'
import { approveResubscription, readResubscription } from '#client/crm/consent/data.ts'
import { useConsentWords } from '#client/crm/consent/useConsentWords.ts'
import { WaitingEditor } from '#client/crm/records/shared/WaitingEditor.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { ConsentCase } from '#common/crm/consent/consentStatus.ts'
import type { ResubscriptionCase } from '#common/crm/consent/functions.ts'

interface ResubscriptionReviewProps {
  asked: ConsentCase
  onClose: () => void
}

/** What somebody looks at, and says, before messages go again to a customer who had opted out. */
export default function ResubscriptionReview({ asked, onClose }: ResubscriptionReviewProps) {
  const { answer, error, isLoading, reload } = useAnswer(
    () => readResubscription({ ...asked, __fresh: true }),
    ({ entity }) => entity === 'CrmConsent' || entity === 'CrmCustomer',
  )
  if (!answer) return <WaitingEditor from={{ isLoading, error, reload }} onClose={onClose} />
  return <ResubscriptionApprovalForm reviewed={answer} asked={asked} onClose={onClose} />
}

/** What somebody has typed here is an instant in UTC, wherever they are. */
function readInstant(typed: string) {
  const instant = new Date(`${typed}Z`)
  return Number.isNaN(instant.getTime()) ? '' : instant.toISOString()
}

function ResubscriptionApprovalForm(props: ResubscriptionReviewProps & { reviewed: ResubscriptionCase }) {
  const { asked, reviewed, onClose } = props
  const t = useText()
  const { purposes } = useConsentWords()
  const { contact, reviewHash, alreadyApproved, lastStopAt } = reviewed
  const draft = useCrmDraft(
    'RESUBSCRIPTION',
    { instructionEvidence: '', controlEvidence: '', instructedAt: '' },
    Object.values(asked).join(' '),
  )
  const { fields, update, request } = draft
  // What has changed since is to be looked at again.
  const [isReviewed, setIsReviewed] = useReview(reviewHash)
  const instructedAt = readInstant(fields.instructedAt)
  const said = {
    instructionEvidence: fields.instructionEvidence.trim(),
    controlEvidence: fields.controlEvidence.trim(),
    instructedAt,
  }
  return (
    <DraftDialog
      title={t('Review messaging re-subscription')}
      description={
        <>
          <bdi>{contact.name}</bdi> · <bdi dir="ltr">{contact.value}</bdi>
        </>
      }
      saveLabel={t('Approve reviewed re-subscription')}
      canSave={isReviewed && Object.values(said).every(Boolean)}
      draft={draft}
      save={() => request.send(approveResubscription, { ...asked, reviewHash, ...said }, contact.name)}
      onClose={onClose}
    >
      <p>
        {t(
          'Approval applies only to this person, contact method and purpose. Suppression history and other people’s consent are preserved. START alone is not consent; the new customer instruction must follow the latest recorded STOP.',
        )}
      </p>
      <p>
        {t('Purpose: {0}', purposes[asked.purpose])}
        <br />
        {alreadyApproved
          ? t('The current approval is still valid.')
          : t('Review the customer’s new instruction and evidence.')}
        {lastStopAt && (
          <>
            <br />
            {t('Latest recorded STOP:')} <bdi dir="ltr">{lastStopAt}</bdi>
          </>
        )}
      </p>
      <FormField label={t('New customer instruction evidence')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={4000}
          value={fields.instructionEvidence}
          onChange={event => update('instructionEvidence', event.target.value)}
        />
      </FormField>
      <FormField label={t('Evidence that this person controls this contact method')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={4000}
          value={fields.controlEvidence}
          onChange={event => update('controlEvidence', event.target.value)}
        />
      </FormField>
      <FormField label={t('Customer instruction time (UTC)')}>
        <Input
          type="datetime-local"
          step={1}
          dir="ltr"
          value={fields.instructedAt}
          onChange={event => update('instructedAt', event.target.value)}
        />
      </FormField>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this exact person, destination, purpose and current evidence.')}
      </Checkbox>
    </DraftDialog>
  )
}
