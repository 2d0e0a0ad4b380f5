import { useEffect, useState } from 'react'
import { useMinute } from '#client/core/text/clock.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { openCampaignMessage, openRunControl } from '#client/crm/messaging/campaigns/data.ts'
import { RecipientList } from '#client/crm/messaging/campaigns/RecipientList.tsx'
import { runFigures } from '#client/crm/messaging/campaigns/runFigures.ts'
import { usePauseWords } from '#client/crm/messaging/campaigns/usePauseWords.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaPause } from '#client/ui/icons/RiridaPause.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { CampaignRecipient } from '#common/crm/messaging/campaigns/recipients.ts'
import { canResume, QUALIFICATION_REASONS, type QualificationReason } from '#common/crm/messaging/campaigns/records.ts'
import { MESSAGE_STATES, type MessageState } from '#common/crm/messaging/conversations/records.ts'

type Run = RecordOf<'CrmCampaignRun'>
type Sort = MessageState | QualificationReason

interface CampaignRunResultsProps {
  campaign: RecordOf<'CrmCampaign'>
  runs: readonly Run[]
  /** The one that is shown. */
  run?: Run
  /** The message that somebody has come for: its place in the run. */
  message?: string
  canEdit: boolean
  view: CampaignView
}

/** What became of a campaign each time it went out. */
export function CampaignRunResults(props: CampaignRunResultsProps) {
  const t = useText()
  const { run, message, view } = props
  const asked = message && /^\d{1,5}$/.test(message) ? Number(message) : undefined
  const run_id = run?.id
  // Somebody has followed a link to this message.
  useEffect(() => {
    if (run_id && asked !== undefined) openCampaignMessage({ view, run_id, recipient_id: asked })
  }, [run_id, asked, view])
  if (run) return <Results {...props} run={run} />
  return (
    <div className="campaign-people">
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={t('It has not gone out yet')}
        description={t('Review the audience first. From there you launch it.')}
      />
    </div>
  )
}

function Results({ campaign, runs, run, canEdit, view }: CampaignRunResultsProps & { run: Run }) {
  const t = useText()
  const { stateOf, reasonOf } = view.useWords()
  const [sort, setSort] = useState<Sort>()
  const nameOf = (each: Sort) =>
    MESSAGE_STATES.includes(each as MessageState)
      ? stateOf(each as MessageState)
      : reasonOf(each as QualificationReason)
  const all = Object.values(run.counts).reduce((sum, count) => sum + count, 0)
  return (
    <>
      <div className="campaign-people">
        <RecipientList
          run_id={run.id}
          asked={sort ? { state: sort } : {}}
          title={sort ? nameOf(sort) : t('All recipients')}
          count={sort ? (run.counts[sort] ?? 0) : all}
          tools={
            sort && (
              <Button variant="ghost" size="sm" onClick={() => setSort(undefined)}>
                {t('Show all')}
              </Button>
            )
          }
          empty={t('Nobody here.')}
        >
          {row => <ResultRow key={row.id} run={run} row={row} view={view} nameOf={nameOf} />}
        </RecipientList>
      </div>
      <RunSummary {...{ campaign, runs, run, canEdit, view, nameOf }} chosen={sort} onChoose={setSort} />
    </>
  )
}

interface ResultRowProps {
  run: Run
  row: CampaignRecipient
  view: CampaignView
  nameOf: (sort: Sort) => string
}

function ResultRow({ run, row, view, nameOf }: ResultRowProps) {
  const t = useText()
  const { instant } = useCrmFormatters()
  const { id, canonicalCustomerId, customerName, destination, state, reason, problem, variant, changed_at } = row
  const sort = state ?? reason ?? 'QUEUED'
  const more = [
    state === 'UNKNOWN' && t('Not sent again'),
    problem,
    row.reported && `${t('Unverified report observation')} · ${row.reported}`,
    row.opted_out_at ? t('Opted out, {0}', instant(row.opted_out_at)) : row.answered_at && t('Answered'),
  ]
  const content = (
    <>
      <WorkspaceMark workspace={{ id: canonicalCustomerId, name: customerName }} />
      <bdi>{customerName}</bdi>
      <bdi dir="ltr">{destination}</bdi>
      <span data-tone={toneOf(sort)}>
        {variant && <b className="campaign-variant">{variant}</b>} {nameOf(sort)}{' '}
        <small dir="auto">{joinFacts(more)}</small>
      </span>
      <time dateTime={changed_at ?? undefined}>{changed_at && instant(changed_at)}</time>
    </>
  )
  return (
    <li>
      {state ? (
        <button
          type="button"
          className="campaign-result"
          onClick={() => openCampaignMessage({ view, run_id: run.id, recipient_id: id })}
        >
          {content}
        </button>
      ) : (
        <div className="campaign-result">{content}</div>
      )}
    </li>
  )
}

const toneOf = (sort: Sort) =>
  sort === 'UNKNOWN' ? 'warning' : sort === 'REJECTED' || sort === 'UNDELIVERABLE' ? 'danger' : undefined

interface RunSummaryProps extends CampaignRunResultsProps {
  run: Run
  nameOf: (sort: Sort) => string
  chosen?: Sort
  onChoose: (sort?: Sort) => void
}

/** How far a run is, and the ways to steer it. */
function RunSummary({ campaign, runs, run, canEdit, view, nameOf, chosen, onChoose }: RunSummaryProps) {
  const t = useText()
  const { open } = useCrmPage()
  const { conventions, instant, decimal } = useCrmFormatters()
  const now = useMinute() * 60_000
  const pauseWords = usePauseWords()
  const words = view.useWords()
  const { controlState, paused_for, notBefore, scheduleTimeZone, waits_until, awaits_texts, counts } = run
  const { sent, all } = runFigures(run)
  const isWaiting = controlState === 'ACTIVE' && !!notBefore && Date.parse(notBefore) > now
  const states = {
    REVIEW: '',
    ACTIVE: isWaiting ? t('Begins {0}', instant(notBefore)) : t('Active; queuing does not confirm delivery'),
    PAUSED: t('Paused'),
    CANCELLED: t('Cancelled'),
    ENDED: t('Ended'),
  }
  const mayGoOn = canResume(run) && campaign.last_run_id === run.id
  const sorts = [...MESSAGE_STATES, ...QUALIFICATION_REASONS].filter(sort => counts[sort])
  const control = (action: 'pause' | 'resume' | 'cancel') => () => openRunControl({ run, campaign, action })
  return (
    <aside className="campaign-side" aria-label={t('Campaign run results')}>
      <div className="campaign-side-scroll campaign-side-first">
        {runs.length > 1 && (
          <ChoiceField
            label={t('Run')}
            value={run.id}
            onChange={id => open({ section: view.section, campaign: campaign.id, run: id }, { replace: true })}
            options={runs.map(({ id, launched_at }) => [id, instant(launched_at)] as const)}
          />
        )}
        <output className="block">{states[controlState]}</output>
        {controlState === 'PAUSED' && <Notice>{t('It has paused: {0}', pauseWords(paused_for))}</Notice>}
        {isWaiting && scheduleTimeZone && (
          <p className="type-caption text-muted">
            {/* Whoever has planned it may live by another clock. */}
            {scheduleTimeZone !== conventions.timeZone && (
              <>
                {instant(notBefore, { dateStyle: 'medium', timeStyle: 'short', timeZone: scheduleTimeZone })}
                {' · '}
              </>
            )}
            <bdi dir="ltr">{scheduleTimeZone}</bdi>
          </p>
        )}
        {controlState === 'ACTIVE' && !isWaiting && waits_until && Date.parse(waits_until) > now && (
          <p className="type-caption text-muted">
            {awaits_texts
              ? t('It waits for the texts that customers have sent: some may want no more.')
              : t('It goes on by itself: {0}', instant(waits_until))}
          </p>
        )}
        <p className="campaign-sum">
          <b>{decimal(String(sent))}</b> {t('of {0}', decimal(String(all)))} · {words.sent}
        </p>
        <Progress aria-label={words.sent} value={(100 * sent) / (all || 1)} />
        <div className="campaign-outcomes">
          {sorts.map(sort => (
            <button
              key={sort}
              type="button"
              aria-pressed={chosen === sort}
              data-tone={toneOf(sort)}
              onClick={() => onChoose(chosen === sort ? undefined : sort)}
            >
              {nameOf(sort)} <b>{decimal(String(counts[sort] ?? 0))}</b>
            </button>
          ))}
        </div>
        {view.RunNotes && <view.RunNotes run={run} />}
      </div>
      {canEdit && (controlState === 'ACTIVE' || controlState === 'PAUSED' || mayGoOn) && (
        <div className="campaign-side-foot">
          {controlState === 'ACTIVE' && (
            <Button variant="outline" onClick={control('pause')}>
              <RiridaPause size={16} aria-hidden />
              {t('Pause campaign run')}
            </Button>
          )}
          {controlState === 'PAUSED' && mayGoOn && (
            <Button onClick={control('resume')}>{t('Review remaining recipients')}</Button>
          )}
          {controlState === 'ENDED' ? (
            <Button variant="outline" onClick={control('resume')}>
              {t('Send again to those who were refused')}
            </Button>
          ) : (
            <Button variant="ghost" onClick={control('cancel')}>
              {t('Cancel remaining submissions')}
            </Button>
          )}
        </div>
      )}
    </aside>
  )
}
