/*
 * Shows the campaigns of one channel as a list in groups, or a single campaign when the current
 * place names one. The list reads the campaigns first, then asks for the last run of each that has
 * one, and from the two together decides in which group a campaign stands. Search text and the
 * choice between active and archived go into the query, so a change to either asks anew instead of
 * sifting what is on the page. Each row reads its own segment and works out its state and progress
 * from the run it is given.
 */
import '#client/crm/messaging/campaigns/campaigns.css'
import { useDeferredValue, useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { CampaignDetail } from '#client/crm/messaging/campaigns/CampaignDetail.tsx'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { openCampaignEditor } from '#client/crm/messaging/campaigns/data.ts'
import { runFigures } from '#client/crm/messaging/campaigns/runFigures.ts'
import { useCampaignPlace } from '#client/crm/messaging/campaigns/useCampaignPlace.ts'
import { usePauseWords } from '#client/crm/messaging/campaigns/usePauseWords.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'

type Run = RecordOf<'CrmCampaignRun'>

/** The campaigns of one channel that somebody may see, or one of them. */
export function CrmCampaigns({ view }: { view: CampaignView }) {
  const { campaign } = useCampaignPlace()
  // The key makes React mount the detail anew for another campaign, so nothing held in its state
  // is carried from one to the next.
  return campaign ? <CampaignDetail key={campaign} id={campaign} view={view} /> : <CampaignList view={view} />
}

/**
 * How many campaigns are asked for at a time. The query for runs follows from what has been read,
 * so it grows as more campaigns are loaded.
 */
const PAGE = 100

/**
 * Holds the search and the archive choice, and joins campaigns to their runs on the client.
 */
function CampaignList({ view }: { view: CampaignView }) {
  const t = useText()
  const { open } = useCrmPage()
  const { decimal } = useCrmFormatters()
  const { title, description } = view.useWords()
  const [typed, setTyped] = useState('')
  const [kept, setKept] = useState<'active' | 'archived'>('active')
  // Spaces around the text do not count: " winter " asks for "winter", and spaces alone leave no
  // text filter. Deferring lets the field show each letter at once while the list catches up.
  const text = useDeferredValue(typed.trim())
  const isArchived = kept === 'archived'
  // Conditions are spread in when they apply, so a key that is not wanted is absent from the
  // query. The active list asks for archived_at null, the archived one uses a where condition in
  // its place. Newest come first, and the groups below keep that order.
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('CrmCampaign', {
    query: { channel: view.channel, ...(!isArchived && { archived_at: null }) },
    ...(isArchived && { where: [{ field: 'archived_at', texts: [''], isNot: true }] }),
    ...(text && { text }),
    sort: '-created_date',
    limit: PAGE,
  })
  // An empty array in flatMap drops those without a run: r1, null, r2 becomes r1, r2.
  const ids = records.flatMap(({ last_run_id }) => last_run_id ?? [])
  // A hook must be called on every render, so without ids it gets null instead of being skipped.
  // An id fits one run at most, which is why the number of ids is enough as the limit.
  const runs = useRecords('CrmCampaignRun', ids.length ? { query: { id: ids }, limit: ids.length } : null).records
  const runOf = ({ last_run_id }: RecordOf<'CrmCampaign'>) => runs.find(({ id }) => id === last_run_id)
  // Once saved, the new campaign is opened in the section of this channel, so the list gives way
  // to its detail.
  const add = () =>
    openCampaignEditor({ view, onSaved: ({ id: campaign }) => open({ section: view.section, campaign }) })
  // The tests do not overlap, and together they cover each campaign, so it stands in exactly one
  // group. The second argument, last_run_id, is what tells "Not launched yet" from a campaign that
  // has a run. "Ended" takes what the other three leave, so a new control state would land there
  // unless it gets a group of its own.
  const groups = [
    [t('Waits for you'), (run?: Run) => run?.controlState === 'PAUSED'],
    [t('Running'), (run?: Run) => run?.controlState === 'ACTIVE'],
    [t('Not launched yet'), (_?: Run, last?: string | null) => !last],
    [
      t('Ended'),
      (run?: Run, last?: string | null) => !!last && run?.controlState !== 'PAUSED' && run?.controlState !== 'ACTIVE',
    ],
  ] as const
  // Decides what an empty list says: with a filter, that nothing matches; without one, the
  // description of the channel and a button to add the first campaign.
  const isFiltered = !!text || isArchived
  return (
    <AppPage>
      <CrmPageHeader
        title={title}
        actions={
          <Button onClick={add}>
            <RiridaPlus size={16} aria-hidden />
            {t('New campaign')}
          </Button>
        }
      />
      <div className="campaign-head">
        <SegmentedControl
          size="sm"
          ariaLabel={t('Show definitions')}
          value={kept}
          onValueChange={setKept}
          options={[
            { value: 'active', label: t('Active') },
            { value: 'archived', label: t('Archived') },
          ]}
        />
        <RiridaSearchInput
          aria-label={t('Search campaigns')}
          placeholder={t('Search campaigns')}
          maxLength={120}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
      </div>
      {!records.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <>
          <ErrorNotice error={error} onRetry={reload} />
          {!records.length && (
            <AppEmptyState
              illustration={<EmptyListDrawing />}
              title={isFiltered ? t('No campaign matches your current access and filters.') : t('No campaigns yet')}
              description={isFiltered ? undefined : description}
              action={isFiltered ? undefined : <Button onClick={add}>{t('New campaign')}</Button>}
            />
          )}
          {groups.map(([name, belongs]) => {
            // The number beside the heading counts what has been loaded, so it can rise with "More
            // campaigns". A group without members is not rendered.
            const members = records.filter(campaign => belongs(runOf(campaign), campaign.last_run_id))
            return (
              members.length > 0 && (
                <section key={name} aria-label={name} className="campaign-group">
                  <h2>
                    {name} <span>{decimal(String(members.length))}</span>
                  </h2>
                  <ul>
                    {members.map(campaign => (
                      <CampaignRow key={campaign.id} campaign={campaign} run={runOf(campaign)} view={view} />
                    ))}
                  </ul>
                </section>
              )
            )
          })}
          {hasMore && (
            <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore} className="justify-self-start">
              {t('More campaigns')}
            </Button>
          )}
        </>
      )}
    </AppPage>
  )
}

interface CampaignRowProps {
  campaign: RecordOf<'CrmCampaign'>
  /**
   * Missing for a campaign never launched, and also while its run has not been read. The row then
   * leaves state and figures blank.
   */
  run?: Run
  view: CampaignView
}

function CampaignRow({ campaign, run, view }: CampaignRowProps) {
  const t = useText()
  const { instant, decimal } = useCrmFormatters()
  // Minutes are turned into milliseconds to compare with Date.parse: minute 29,000,000 becomes
  // 1,740,000,000,000.
  const now = useMinute() * 60_000
  const pauseWords = usePauseWords()
  const personOf = usePersonOf()
  const { sent } = view.useWords()
  const { id, name, purpose, owner_email } = campaign
  const segment = useRecords('CrmSegment', { query: { id: campaign.segment_id } }).records[0]
  // Progress is a percentage of these figures: 30 sent of 120 gives 25. Where all is 0 the row
  // divides by 1, so the bar gets 0 and not NaN.
  const figures = run && runFigures(run)
  // Paused, cancelled and ended are settled first, so the start time matters just for a run that
  // is still on. With notBefore at 10:30, it reads "Begins" at 10:29 and "Active since" from
  // 10:30, as the comparison is strict.
  function stateOf({ controlState, paused_for, launched_at, ended_at, notBefore }: Run) {
    if (controlState === 'PAUSED') return t('Paused: {0}', pauseWords(paused_for))
    if (controlState === 'CANCELLED') return t('Cancelled')
    if (controlState === 'ENDED') return instant(ended_at)
    return notBefore && Date.parse(notBefore) > now
      ? t('Begins {0}', instant(notBefore))
      : t('Active since {0}', instant(launched_at))
  }
  return (
    <li>
      <Link to={createPageUrl('CRM', { section: view.section, campaign: id })} className="campaign-row">
        <span className="campaign-name">
          <bdi>{name}</bdi>
          {purpose === 'SERVICE' && <small>{t('Service')}</small>}
        </span>
        <bdi className="campaign-segment">{segment?.name}</bdi>
        <span className="campaign-last" data-waits={run?.controlState === 'PAUSED' || undefined}>
          {run && stateOf(run)}
        </span>
        <span className="campaign-sent">
          {figures && (
            <>
              <span>{t('{0} of {1}', decimal(String(figures.sent)), decimal(String(figures.all)))}</span>
              {(run.controlState === 'ACTIVE' || run.controlState === 'PAUSED') && (
                <Progress aria-label={sent} value={(100 * figures.sent) / (figures.all || 1)} />
              )}
            </>
          )}
        </span>
        <PersonAvatar profile={personOf(owner_email)} size={20} />
      </Link>
    </li>
  )
}
