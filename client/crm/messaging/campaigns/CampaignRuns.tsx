import '#client/crm/messaging/campaigns/runs.css'
import { type ReactNode, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { RecipientOfRun } from '#client/crm/messaging/campaigns/RecipientOfRun.tsx'
import { RunControls } from '#client/crm/messaging/campaigns/RunControls.tsx'
import { useCampaignWords } from '#client/crm/messaging/campaigns/useCampaignWords.ts'
import { useRunRecipients } from '#client/crm/messaging/campaigns/useRunRecipients.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { QUALIFICATION_REASONS, type QualificationReason } from '#common/crm/messaging/campaigns/records.ts'
import { MESSAGE_STATES, type MessageState } from '#common/crm/messaging/conversations/records.ts'

const tones = {
  REVIEW: 'neutral',
  ACTIVE: 'success',
  PAUSED: 'warning',
  CANCELLED: 'neutral',
  ENDED: 'neutral',
} as const

interface CampaignRunsProps {
  campaign: RecordOf<'CrmCampaign'>
  canEdit: boolean
  /** The run that an address names. */
  runId?: string
  onChoose?: (runId: string) => void
  /** What a channel tells of a run beyond that. */
  drawMore?: (run: RecordOf<'CrmCampaignRun'>) => ReactNode
}

/** What became of a campaign each time it was sent. */
export function CampaignRuns({ campaign, runId, ...props }: CampaignRunsProps) {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('CrmCampaignRun', {
    query: { campaign_id: campaign.id },
    sort: '-created_date',
    limit: 100,
  })
  const runs = records.filter(({ controlState }) => controlState !== 'REVIEW')
  const run = runs.find(({ id }) => id === runId) ?? runs[0]
  if (!run)
    return isLoading || error ? (
      <UnreadRecords error={error} reload={reload} />
    ) : (
      <AppEmptyState illustration={<EmptyListDrawing />} title={t('No campaign runs yet.')} />
    )
  return <CampaignRun key={run.id} run={run} runs={runs} campaign={campaign} {...props} />
}

type CampaignRunProps = Omit<CampaignRunsProps, 'runId'> & {
  run: RecordOf<'CrmCampaignRun'>
  runs: readonly RecordOf<'CrmCampaignRun'>[]
}

function CampaignRun({ run, runs, campaign, canEdit, onChoose, drawMore }: CampaignRunProps) {
  const t = useText()
  const { language } = useLanguage()
  const format = useCrmFormatters()
  const person = usePersonOf()
  const { channel } = campaign
  const { stateLabel, reasonText, controlLabel, pauseText } = useCampaignWords(channel)
  const [typed, setTyped] = useState('')
  const [state, setState] = useState<MessageState | QualificationReason>()
  const recipients = useRunRecipients(run.id, { state, text: useSettled(typed.trim()) || undefined })

  const countOf = (sort: MessageState | QualificationReason) => run.counts[sort] ?? 0
  const total = MESSAGE_STATES.reduce((sum, each) => sum + countOf(each), 0)
  const left = countOf('ACCEPTED') + countOf('DELIVERED') + countOf('UNDELIVERABLE')
  const isOpen = run.controlState === 'ACTIVE' || run.controlState === 'PAUSED'
  const sorts = [
    ...MESSAGE_STATES.map(each => [each, stateLabel(each)] as const),
    ...QUALIFICATION_REASONS.map(each => [each, reasonText(each)] as const),
  ].filter(([sort]) => countOf(sort))
  const timeOf = ({ launched_at, principal_email }: typeof run) =>
    [format.instant(launched_at), principal_email && person(principal_email).name].filter(Boolean).join(' · ')
  return (
    <div className="campaign-run">
      <aside aria-label={t('Campaign run')}>
        {runs.length > 1 && (
          <ChoiceField
            label={t('Campaign run')}
            value={run.id}
            onChange={id => onChoose?.(id)}
            options={runs.map(each => [each.id, timeOf(each)] as const)}
          />
        )}
        <p className="campaign-run-head">
          <RiridaBadge tone={tones[run.controlState]}>{controlLabel(run.controlState)}</RiridaBadge>
          {runs.length === 1 && <span className="type-caption text-muted">{timeOf(run)}</span>}
        </p>
        {run.controlState === 'PAUSED' && run.paused_for && <p>{pauseText(run.paused_for)}</p>}
        {run.controlState === 'ACTIVE' && !!run.notBefore && !run.last_turn_at && (
          <p>
            {t('Scheduled')}: <CrmTime value={run.notBefore} />
          </p>
        )}
        {run.controlState === 'ACTIVE' && !!run.waits_until && (
          <p>
            {t('It goes on by itself')}: <CrmTime value={run.waits_until} />
          </p>
        )}
        <p className="campaign-run-sum">
          <b>{left.toLocaleString(language)}</b> {t('of {0} handed over', total.toLocaleString(language))}
        </p>
        <Progress aria-label={t('Handed over')} value={total ? (left / total) * 100 : 0} />
        <ul className="campaign-run-sorts">
          {sorts.map(([sort, label]) => (
            <li key={sort}>
              <button
                type="button"
                aria-pressed={state === sort}
                onClick={() => setState(state === sort ? undefined : sort)}
              >
                <span>{label}</span>
                <b>{countOf(sort).toLocaleString(language)}</b>
              </button>
            </li>
          ))}
        </ul>
        {canEdit && isOpen && <RunControls run={run} campaign={campaign} />}
        {drawMore?.(run)}
      </aside>
      <section aria-label={t('All recipients')}>
        <header>
          <h2>{state ? sorts.find(([sort]) => sort === state)?.[1] : t('All recipients')}</h2>
          <RiridaSearchInput
            aria-label={t('Search recipients')}
            placeholder={t('Search recipients')}
            maxLength={120}
            value={typed}
            onChange={event => setTyped(event.target.value)}
          />
        </header>
        {channel === 'EMAIL' && (
          <p className="type-caption text-muted">
            {t(
              'SMTP acceptance and report observations do not confirm final delivery. Uncertain submissions are not automatically repeated.',
            )}
          </p>
        )}
        <ErrorNotice error={recipients.error} onRetry={recipients.reload} />
        {!recipients.records.length &&
          !recipients.error &&
          (recipients.isLoading ? (
            <WaitingRows className="h-row" count={8} />
          ) : (
            <p className="text-muted">{t('Nobody here.')}</p>
          ))}
        <LongList as="ul" rows={recipients.records} onNearEnd={recipients.hasMore ? recipients.loadMore : undefined}>
          {recipient => <RecipientOfRun key={recipient.id} recipient={recipient} channel={channel} />}
        </LongList>
      </section>
    </div>
  )
}
