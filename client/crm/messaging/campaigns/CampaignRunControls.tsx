import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { controlRun, reviewResumption } from '#client/crm/messaging/campaigns/data.ts'
import { useReasonWords } from '#client/crm/messaging/campaigns/useReasonWords.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface CampaignRunControlsProps {
  run: RecordOf<'CrmCampaignRun'>
  campaign: RecordOf<'CrmCampaign'>
  action: 'pause' | 'resume' | 'cancel'
  onClose: () => void
}

const MOST_PARTS = 2_147_483_647

/** Asks once more before a run is paused, cancelled or resumed. */
export default function CampaignRunControls({ run, campaign, action, onClose }: CampaignRunControlsProps) {
  const t = useText()
  const request = useRequest('CAMPAIGN_CONTROL', run.id)
  const isResumption = action === 'resume'
  const { answer, error, reload } = useAnswer(
    async () => (isResumption ? reviewResumption({ run_id: run.id, __fresh: true }) : null),
    undefined,
    run.id,
  )
  /** What is left by now, until somebody wants less. */
  const [typedMost, setMost] = useState<number | null>()
  const most = typedMost === undefined ? (answer?.estimatedParts ?? null) : typedMost
  /** What the person has looked at. */
  const [reviewed, setReviewed] = useState<string>()
  const hasParts = campaign.channel === 'SMS'
  const isWithin = !hasParts || (!!answer && !!most && answer.estimatedParts <= most)
  const canResume = !!answer?.eligibleCount && isWithin
  const titles = {
    pause: [t('Pause campaign run'), t('Confirm pause')],
    cancel: [t('Cancel remaining submissions'), t('Confirm cancellation of remaining submissions')],
    resume: [t('Review and resume original recipients'), t('Resume reviewed original recipients')],
  } as const
  const resumption = answer && {
    reviewHash: answer.reviewHash,
    ...(hasParts && most && { maxEstimatedParts: most }),
  }
  async function save() {
    try {
      await request.send(controlRun, { run_id: run.id, action, ...resumption }, campaign.name)
    } catch (problem) {
      reload() // somebody may have opted out meanwhile
      throw problem
    }
  }
  return (
    <FormDialog
      title={titles[action][0]}
      description={t(
        'Already submitting messages cannot be recalled. Submitted or unknown messages are never replayed by this action.',
      )}
      saveLabel={titles[action][1]}
      tone={action === 'cancel' ? 'danger' : undefined}
      closeLabel={t('Close')}
      canSave={!isResumption || (canResume && reviewed === answer.reviewHash)}
      save={save}
      request={request}
      onClose={onClose}
    >
      {action === 'cancel' && (
        <Notice>
          {t(
            'If you launch this campaign again, it goes to everybody, also to those who have it already. To correct it, edit it while it is paused, and let it go on.',
          )}
        </Notice>
      )}
      {isResumption && (
        <>
          <ErrorNotice error={error} onRetry={reload} />
          {!answer && !error && <output>{t('Reviewing current qualification…')}</output>}
          {answer && <Remaining {...answer} hasParts={hasParts} />}
          {hasParts && (
            <FormField
              label={t('Estimated SMS-part limit')}
              error={answer && !isWithin ? t('More parts are left than this limit allows.') : undefined}
            >
              <WholeNumberInput isField max={MOST_PARTS} value={most} onChange={setMost} />
            </FormField>
          )}
          <Checkbox
            checked={!!answer && reviewed === answer.reviewHash}
            disabled={!canResume}
            onCheckedChange={on => setReviewed(on ? answer?.reviewHash : undefined)}
          >
            {t(
              'I reviewed the original remaining recipients. No new members, replacement contacts or replayed messages will be added.',
            )}
          </Checkbox>
        </>
      )}
    </FormDialog>
  )
}

type Preview = Awaited<ReturnType<typeof reviewResumption>>

function Remaining({ eligibleCount, estimatedParts, excluded, hasParts }: Preview & { hasParts: boolean }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const reasonOf = useReasonWords()
  return (
    <dl className="campaign-facts">
      <div>
        <dt>{t('Eligible original remaining recipients')}</dt>
        <dd>{decimal(String(eligibleCount))}</dd>
      </div>
      {hasParts && (
        <div>
          <dt>{t('Estimated parts')}</dt>
          <dd>{decimal(String(estimatedParts))}</dd>
        </div>
      )}
      {excluded.map(({ reason, count }) => (
        <div key={reason}>
          <dt>{reasonOf(reason)}</dt>
          <dd>{decimal(String(count))}</dd>
        </div>
      ))}
    </dl>
  )
}
