import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { controlRun, reviewResumption } from '#client/crm/messaging/campaigns/data.ts'
import { useCampaignWords } from '#client/crm/messaging/campaigns/useCampaignWords.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'

interface ResumeRunDialogProps {
  run: RecordOf<'CrmCampaignRun'>
  /** Of the campaign. */
  name: string
  onClose: () => void
}

const MOST_PARTS = 2_147_483_647

/** Shows who of a paused run still waits, and how many text messages that takes, before it goes on. */
export default function ResumeRunDialog({ run, name, onClose }: ResumeRunDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { reasonText } = useCampaignWords('SMS')
  const request = useRequest('CAMPAIGN_CONTROL', run.id)
  const { answer, error, reload } = useAnswer(() => reviewResumption({ run_id: run.id, __fresh: true }))
  const [limit, setLimit] = useState<number | null>(1000)
  const [isReviewed, setIsReviewed] = useReview(limit, answer)
  const isOpen = !!answer?.eligibleCount && !!limit && answer.estimatedParts <= limit
  const facts = answer && [
    [t('Eligible original remaining recipients'), answer.eligibleCount],
    [t('Estimated parts'), answer.estimatedParts],
    ...answer.excluded.map(({ reason, count }) => [reasonText(reason), count] as const),
  ]
  return (
    <FormDialog
      title={t('Review and resume original recipients')}
      saveLabel={t('Resume reviewed original recipients')}
      canSave={isOpen && isReviewed}
      request={request}
      save={() =>
        request.send(
          controlRun,
          { run_id: run.id, action: 'resume' as const, reviewHash: answer!.reviewHash, maxEstimatedParts: limit! },
          name,
        )
      }
      onClose={onClose}
    >
      <p className="text-muted">
        {t(
          'Already submitting messages cannot be recalled. Submitted or unknown messages are never replayed by this action.',
        )}
      </p>
      <FormField label={t('Estimated SMS-part limit')}>
        <WholeNumberInput isField max={MOST_PARTS} value={limit} onChange={setLimit} />
      </FormField>
      <ErrorNotice error={error} onRetry={reload} />
      {!facts ? (
        !error && <output>{t('Reviewing current qualification…')}</output>
      ) : (
        <dl className="campaign-facts">
          {facts.map(([label, count]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{count.toLocaleString(language)}</dd>
            </div>
          ))}
        </dl>
      )}
      <Checkbox disabled={!isOpen} checked={isOpen && isReviewed} onCheckedChange={setIsReviewed}>
        {t(
          'I reviewed the original remaining recipients. No new members, replacement contacts or replayed messages will be added.',
        )}
      </Checkbox>
    </FormDialog>
  )
}
