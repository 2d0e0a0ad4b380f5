import { type ReactNode, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { CampaignRecipientCard } from '#client/crm/messaging/campaigns/CampaignRecipientCard.tsx'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { launchRun, reviewAudience } from '#client/crm/messaging/campaigns/data.ts'
import { LeftOut } from '#client/crm/messaging/campaigns/LeftOut.tsx'
import { RecipientRows } from '#client/crm/messaging/campaigns/RecipientRows.tsx'
import { ScheduleFields } from '#client/crm/messaging/campaigns/ScheduleFields.tsx'
import { useRecipients } from '#client/crm/messaging/campaigns/useRecipients.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useProblem } from '#client/ui/kit/useProblem.ts'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { CHOICE_REASONS } from '#common/crm/messaging/campaigns/records.ts'

interface CampaignAudienceReviewProps {
  campaign: RecordOf<'CrmCampaign'>
  /** Missing until somebody has begun it. */
  run?: RecordOf<'CrmCampaignRun'>
  /** What is on its way or has paused. Until that is over, nobody launches it again. */
  unfinished?: RecordOf<'CrmCampaignRun'>
  canEdit: boolean
  view: CampaignView
  onRun: (run: string) => void
}

/** Who would get a campaign now, and what stands against the others. From here it is launched. */
export function CampaignAudienceReview({
  campaign,
  run,
  unfinished,
  canEdit,
  view,
  onRun,
}: CampaignAudienceReviewProps) {
  const t = useText()
  const [isWorking, setIsWorking] = useState(false)
  const [problem, setProblem] = useProblem()
  async function review() {
    setIsWorking(true)
    setProblem(undefined)
    await reviewAudience({ campaign_id: campaign.id }).catch(setProblem)
    setIsWorking(false)
  }
  const begin = canEdit && (
    <Button variant={run ? 'outline' : undefined} size={run ? 'sm' : undefined} busy={isWorking} onClick={review}>
      {run ? t('Review again') : t('Review audience')}
    </Button>
  )
  if (unfinished)
    return (
      <div className="campaign-people">
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={unfinished.controlState === 'PAUSED' ? t('It is paused') : t('It is being sent')}
          description={t('Its audience can be checked again once this run has ended or is cancelled.')}
          action={<Button onClick={() => onRun(unfinished.id)}>{t('Open this run')}</Button>}
        />
      </div>
    )
  if (!run)
    return (
      <div className="campaign-people">
        <ErrorNotice error={problem} />
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('Nobody has checked yet who gets it')}
          description={t(
            'This checks how to reach everybody in the segment, and leaves out whoever has not agreed. Nothing is sent yet.',
          )}
          action={begin}
        />
      </div>
    )
  return (
    <>
      <div className="campaign-people">
        <ErrorNotice error={problem} />
        <Choices run={run} canEdit={canEdit} view={view} />
        <RecipientRows run={run} canEdit={canEdit} view={view} />
        <LeftOut run={run} canEdit={canEdit} view={view} />
      </div>
      <Launch run={run} canEdit={canEdit} view={view} onLaunched={onRun} again={begin} />
    </>
  )
}

interface PartProps {
  run: RecordOf<'CrmCampaignRun'>
  canEdit: boolean
  view: CampaignView
}

/** Those of whom somebody has to say which number or person is meant. */
function Choices({ run, canEdit, view }: PartProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { rows, hasMore, isLoading, loadMore, error, reload } = useRecipients(run.id, { group: 'CHOICE' })
  if (!rows.length) return <ErrorNotice error={error} onRetry={reload} />
  return (
    <section aria-label={t('Needs your choice')}>
      <h2 className="campaign-head">
        {t('Needs your choice')}{' '}
        <span>{hasMore ? `${decimal(String(rows.length))}+` : decimal(String(rows.length))}</span>
      </h2>
      <p className="type-caption text-muted">
        {view.channel === 'SMS' &&
          t(
            'Consent belongs to this exact phone and its original person or company. A linked person requires an explicit original relationship.',
          )}
      </p>
      {rows.map(row => (
        <CampaignRecipientCard key={row.id} run={run} row={row} canEdit={canEdit} view={view} />
      ))}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Show more')}
        </Button>
      )}
    </section>
  )
}

interface LaunchProps extends PartProps {
  onLaunched: (run: string) => void
  again: ReactNode
}

/** What they read, and the button that sends it. */
function Launch({ run, canEdit, view, onLaunched, again }: LaunchProps) {
  const t = useText()
  const timeZone = useTimeZone()
  const { instant, decimal } = useCrmFormatters()
  const first = useRecipients(run.id, { state: 'QUEUED' }).rows[0]
  /** What the person has looked at: after a change they look again. */
  const [reviewed, setReviewed] = useState<string>()
  const [begins, setBegins] = useState<string | null>()
  const [problem, setProblem] = useProblem()
  const request = useRequest('CAMPAIGN_RUN', run.id, () => onLaunched(run.id))
  const { id: run_id, record_revision: revision, counts, expires_at, estimatedParts } = run
  const count = counts.QUEUED ?? 0
  const left = CHOICE_REASONS.reduce((sum, reason) => sum + (counts[reason] ?? 0), 0)
  const isReviewed = reviewed === revision
  const { record: panel } = useRecord('SmsPanel', view.channel === 'SMS' ? run.connection_id : undefined)
  const credit = panel?.balance?.unit === 'SMS' ? panel.balance : undefined
  async function launch() {
    setProblem(undefined)
    const when = begins && { notBefore: begins, scheduleTimeZone: timeZone }
    try {
      await request.send(launchRun, { run_id, revision, ...when })
    } catch (error) {
      setProblem(error)
    }
  }
  return (
    <aside className="campaign-side" aria-label={t('Launch')}>
      <div className="campaign-side-scroll">
        <view.Letter run={run} recipient={first} />
        <dl className="campaign-facts">
          {estimatedParts !== undefined && view.channel === 'SMS' && (
            <div>
              <dt>{t('Estimated parts')}</dt>
              <dd>
                <b>{decimal(String(estimatedParts))}</b>
              </dd>
            </div>
          )}
        </dl>
        {credit && Number(credit.amount) < (estimatedParts ?? 0) && (
          <Notice tone="warning">
            {t(
              'On {0} the account had credit for {1} text messages. The rest waits until there is more.',
              instant(credit.checkedAt, { dateStyle: 'long' }),
              decimal(credit.amount),
            )}
          </Notice>
        )}
        {canEdit && <ScheduleFields timeZone={timeZone} onChange={setBegins} />}
      </div>
      <div className="campaign-side-foot">
        {left > 0 && (
          <p className="type-caption text-muted">
            {left === 1
              ? t('Nothing was chosen for one customer, who gets no message.')
              : t('Nothing was chosen for {0} customers, so they get no message.', decimal(String(left)))}
          </p>
        )}
        {request.open ? (
          <UnconfirmedRequest request={request.open} onDone={() => onLaunched(run_id)}>
            {t('Nobody has confirmed yet whether this was launched. It is launched once at most.')}
          </UnconfirmedRequest>
        ) : (
          canEdit && (
            <>
              <Checkbox
                checked={isReviewed}
                disabled={!count}
                onCheckedChange={on => setReviewed(on ? revision : undefined)}
              >
                {t('I have checked the recipients, the text and the sender.')}
              </Checkbox>
              <ErrorNotice error={problem} />
              <Button
                busy={request.isSending}
                disabled={!isReviewed || !count || begins === null}
                onClick={() => void launch()}
              >
                {count === 1 ? t('Launch for one customer') : t('Launch for {0} customers', decimal(String(count)))}
              </Button>
            </>
          )
        )}
        <div className="flex flex-wrap items-center justify-between gap-sm">
          <p className="type-caption text-muted">{t('This list is valid until {0}.', instant(expires_at))}</p>
          {again}
        </div>
      </div>
    </aside>
  )
}
