/*
 * Shows who of the workspace is there today, page by page, with filters and a line of hours for
 * each person. Members are narrowed by team, then by status and search, and then cut to a page;
 * bars are worked out only for the people on it. Those bars together decide which hours the line
 * covers, so the head and all the rows share one scale. Team, search and page are state of the
 * inner component, which lasts for one workspace and one day.
 */
import '#client/attendance/team/team.css'
import { useMemo, useState } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { OwnActions } from '#client/attendance/own/OwnActions.tsx'
import { useWellbeingSettings } from '#client/attendance/shared/useWellbeingSettings.ts'
import { dayBars, hourMarks, placeOn, shownHours } from '#client/attendance/team/dayLine.ts'
import { placeStyle } from '#client/attendance/team/DayLine.tsx'
import { MemberRow } from '#client/attendance/team/MemberRow.tsx'
import { memberPresence } from '#client/attendance/team/teamMembers.ts'
import { useTeamMembers } from '#client/attendance/team/useTeamMembers.ts'
import { usePageSize } from '#client/attendance/usePageSize.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute, useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { PageTurner } from '#client/people/shared/PageTurner.tsx'
import { TeamFilter } from '#client/people/shared/TeamFilter.tsx'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { addDays } from '#common/core/days.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { lookFor, wordsOf } from '#common/core/words.ts'
import { PAGE_SIZES, pageOf } from '#common/people/pageSizes.ts'

/**
 * Besides all, a value here has to be one that memberPresence gives, or nobody would match it, and
 * it needs a label below.
 */
const filters = ['all', 'online', 'leave', 'offline'] as const
type Filter = (typeof filters)[number]

/** Who of the workspace is there, and how their day looks. */
export default function TeamPresence() {
  const { workspace } = useWorkspaceAccess()
  const today = useToday()
  // Another workspace or day changes the key and starts the list afresh, so no filter, page or
  // open row carries over. The person's own actions stand outside it and are kept.
  return (
    <>
      <OwnActions />
      {workspace && <TeamOfDay key={`${workspace.id} ${today}`} workspaceId={workspace.id!} day={today} />}
    </>
  )
}

function TeamOfDay({ workspaceId, day }: { workspaceId: string; day: string }) {
  const t = useText()
  const { formatDate } = useDates()
  const now = useMinute() * 60_000
  // A date with a time but no zone is read in the browser's zone, while a bare date would be read
  // as UTC. These are therefore local midnights, 23 or 25 hours apart on days when the clocks
  // change by an hour.
  const [start, end] = [day, addDays(day, 1)].map(each => new Date(`${each}T00:00`).getTime()) as [number, number]
  // The memo keeps the same object for the whole day, so a render with a new minute does not hand
  // useTeamMembers a new period.
  const period = useMemo(() => ({ from: new Date(start).toISOString(), to: new Date(end).toISOString() }), [start, end])
  const { members, teams, error, reload } = useTeamMembers(workspaceId, period)
  const { settings } = useWellbeingSettings()
  const { records: schedules } = useRecords('WorkspaceSchedule', { limit: 1 })
  const [filter, setFilter] = useState<Filter>('all')
  const [team, setTeam] = useState('all')
  const [search, setSearch] = useState('')
  const [page, setPage] = useState(1)
  const [pageSize, setPageSize] = usePageSize(`${workspaceId}:members`, settings.listPageSize)
  // One row at a time can be open. It is kept by the member's id, so it stays with the person when
  // the rows move.
  const [opened, setOpened] = useState<string>()

  const inTeam = useMemo(
    () => members?.filter(member => team === 'all' || member.teams.some(({ id }) => id === team)) ?? [],
    [members, team],
  )
  // Without members there is nothing to draw yet; once they are there, an error only adds a notice
  // above them. The hooks all stand before this return, since React needs the same ones in every
  // render.
  if (!members) return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />

  // Wraps a setter so that each new choice also goes back to the first page. Somebody on page 3
  // who then filters down to five people would otherwise still be asking for page 3.
  const fromTop =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      set(value)
      setPage(1)
    }
  const isMeant = lookFor(search)
  // Status and search must both fit. Name and email are searched as one text, so either can match,
  // and an empty search leaves everybody in.
  const found = inTeam.filter(
    member =>
      (filter === 'all' || memberPresence(member) === filter) &&
      (!search || isMeant(wordsOf(`${member.name} ${member.email}`))),
  )
  // The page that pageOf gives back goes to the page turner, and not the one that was asked for.
  const { page: open, rows: shown } = pageOf(found, page, pageSize)
  // The bars stand in the order of the shown members and are matched by position below, so both
  // lists must keep the same order and length.
  const bars = shown.map(member => dayBars(member, { start, end }, schedules[0], browserTimeZone(), now))
  // The hours are chosen from this page's bars, so they can change on turning the page or
  // filtering.
  const line = shownHours(bars.flat(), { start, end }, now)
  const labels = { all: t('All'), online: t('Online'), leave: t('On leave'), offline: t('Offline') }
  // Counts are taken after the team but before status and search, so they tell what each status
  // would show and stay put while somebody types.
  const countOf = (value: Filter) =>
    value === 'all' ? inTeam.length : inTeam.filter(member => memberPresence(member) === value).length
  const clock = (at: number) => formatDate(at, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })

  // The mark of now is left out at the very ends of the line and beyond. The page turner goes by
  // the first of PAGE_SIZES and not by the chosen size, so it does not vanish, with its choice of
  // size, when a larger page holds everybody.
  return (
    <>
      <div className="flex flex-wrap items-center gap-md">
        <AppSegmentedControl
          ariaLabel={t('Status')}
          value={filter}
          onValueChange={fromTop(setFilter)}
          options={filters.map(value => ({ value, label: labels[value], count: countOf(value) }))}
        />
        <RiridaSearchInput
          value={search}
          aria-label={t('Search people')}
          placeholder={t('Search people')}
          className="ms-auto w-auto flex-[0_1_240px] max-md:flex-[1_1_180px]"
          onChange={event => fromTop(setSearch)(event.target.value)}
        />
        {teams.length > 0 && <TeamFilter teams={teams} value={team} onChange={fromTop(setTeam)} />}
      </div>
      {!!error && <Notice onRetry={reload}>{t('This may be out of date: the server could not be reached.')}</Notice>}
      <div className="attendance-members">
        <div className="attendance-head" aria-hidden>
          <span>{t('Name')}</span>
          <span>{t('Status')}</span>
          <span>{settings.enableOkCheckin && t('Check-in')}</span>
          <span className="day-line">
            {hourMarks(line, now).map(at => (
              <span key={at} style={placeStyle(placeOn(line, at))}>
                {clock(at)}
              </span>
            ))}
            {now > line.start && now < line.end && <b style={placeStyle(placeOn(line, now))}>{clock(now)}</b>}
          </span>
        </div>
        <ul aria-label={t('Team')}>
          {shown.map((member, at) => (
            <MemberRow
              key={member.id}
              member={member}
              teams={teams}
              settings={settings}
              day={{ bars: bars[at]!, line, now }}
              isOpen={opened === member.id}
              onToggle={() => setOpened(opened === member.id ? undefined : member.id)}
              onTeam={fromTop(setTeam)}
            />
          ))}
        </ul>
      </div>
      {!found.length && <p className="text-muted">{t('Nobody fits. Try another name or filter.')}</p>}
      {found.length > PAGE_SIZES[0] && (
        <PageTurner count={found.length} page={open} setPage={setPage} pageSize={pageSize} setPageSize={setPageSize} />
      )}
    </>
  )
}
