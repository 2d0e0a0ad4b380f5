/*
 * Turns counted work figures into rows with translated names, short day names and colours, and
 * gives the widgets ways from a number to what it counts. Task rows come from createWorkRows, and
 * withMeetings then adds what the meeting count holds. The returned functions go the other way:
 * they turn a set, a row and a series back into a planning report or a choice of meetings. All of
 * it is made in one memo, so rows and addresses rest on the same day, scope and moment of
 * counting.
 */
import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useAllTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { withMeetings } from '#client/dashboards/work/dashboardRows.ts'
import type { Figures } from '#client/dashboards/work/FiguresContext.ts'
import { openCountedMeetings } from '#client/dashboards/work/openCountedMeetings.ts'
import { useMeetingFigures } from '#client/dashboards/work/useMeetingFigures.ts'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { Day } from '#common/core/days.ts'
import { choose, queryOfFigure, queryOfSignal } from '#common/dashboards/figures/queryOfFigure.ts'
import type { WorkFigures } from '#common/dashboards/figures/workFigures.ts'
import { createWorkRows, type FigureWords } from '#common/dashboards/figures/workRows.ts'
import type { MeetingChoice } from '#common/meetings/meetingFigures.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

/**
 * The moment belongs to the numbers: reportOn hands it to queryOfFigure together with today, so a
 * report is asked for as of the count and not as of the click.
 */
interface Counted {
  figures: WorkFigures
  countedAt: Date
}

/** The figures in the person's language, each with the address of its report. */
export function useFigureRows(counted: Counted | undefined, project: string): Figures | null {
  const navigate = useNavigate()
  // Meetings are counted apart from the tasks and may come later or fail. Their error and reload
  // are passed on, so that a widget can deal with them alone.
  const { counted: meetings, error: meetingsError, reload: reloadMeetings } = useMeetingFigures()
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { statuses } = useTaskPlaces()
  const priorities = useAllTaskPriorities()
  const { everybody } = useMemberDirectory()
  // In small letters, as the scope_id of one's own work. Without a user it is empty.
  const email = useAuth().user?.email.toLowerCase() ?? ''

  return useMemo(() => {
    // Only the work figures are waited for. Rows are also made while the meetings are still
    // undefined, and meetings.isCounted tells the two states apart.
    if (!counted) return null
    const { figures, countedAt } = counted
    const { today, workspace_wide: isWide } = figures
    const priority = (value: string) => describeTaskPriority(value, language).label
    // The type takes its keys from FigureWords, so a word that is added there must be given here
    // before this compiles.
    const names: Record<Parameters<FigureWords['word']>[0], string> = {
      overdue: t('Overdue'),
      dueToday: t('Today'),
      next7Days: t('Next 7 days'),
      later: t('Later'),
      noDueDate: t('No date'),
      critical: priority('urgent'),
      high: priority('high'),
      normal: priority('normal'),
      low: priority('low'),
      review: t('In review'),
      blocked: t('Blocked'),
      quiet7: t('{0} days', 7),
      quiet14: t('{0} days', 14),
      quiet30: t('{0} days', 30),
      noList: t('In no list'),
      noSpace: t('In no space'),
    }
    // A row without a person is named before anybody is looked up, so personName gets a profile
    // only for a real key.
    const nameOf = (person: string) => (person ? personName(findProfiles(everybody, [person])[0]!) : t('Unassigned'))
    // Short names of days are whole words in Persian.
    const nameDay = (day: Day) => formatDate(day, { weekday: language === 'fa' ? 'narrow' : 'short' })
    const workRows = createWorkRows(figures, {
      word: key => names[key],
      describeStatus(status) {
        const option = findStatusOption(statuses, { status })
        const name = localizedStatusLabel(option ?? status, language) || t('No status')
        return { key: name, name, color: option?.color ?? undefined }
      },
      // A task without a priority ranks as a normal one.
      levelOf: value => describeTaskPriority(value || 'normal', language, priorities).level,
      nameOf,
      nameDay,
    })

    const answers = { ACCEPTED: t('Accepted'), INVITED: t('Not answered yet'), DECLINED: t('Declined') }
    const rows = withMeetings(workRows, meetings, { answers, nameOf, nameDay })

    const ownWork = { scope: { kind: 'member', scope_id: email }, relation: 'owned' } as const
    // The query is spread after view and location, so it can replace both, while the label always
    // wins. Own work is added for a personal set, and for every report when the figures are not
    // wide. A project "a7" gives the location "list:a7".
    const address = (query: PlanningQuery, label: string, isOwn = false) =>
      planningReportAddress(
        { workspace_id: getActiveWorkspaceId(), ...((isOwn || !isWide) && ownWork) },
        { view: 'health', location: project && `list:${project}`, ...query, chart_label: label },
      )
    const sayDay = (day: Day) => formatDate(day, { weekday: 'long', day: 'numeric', month: 'long' })
    // These two sets count the person's own tasks even in wide figures, so their reports must be
    // narrowed as well.
    const isOwnSet = (set: string) => set === 'personalDueRows' || set === 'myStatusRows'
    const followQuery = (query: PlanningQuery, label: string, isOwn?: boolean) =>
      void navigate(address(query, label, isOwn))
    const openMeetings: Figures['openMeetings'] = (title, choice) => openCountedMeetings({ title, choice })
    // Rows with a name lend it to the report as its label. The others are days, whose key is
    // written out with weekday, day and month.
    const reportOn: Figures['reportOn'] = (set, row, series) =>
      address(
        queryOfFigure(set, row, { today, countedAt }, series),
        'name' in row ? row.name : sayDay(row.key),
        isOwnSet(set),
      )

    /** All that the parts of a chart count together. */
    function followAll(set: Parameters<Figures['follow']>[0]) {
      // Answers belong to meetings, for which there is no planning report. The empty choice opens
      // all that were counted.
      if (set === 'responseRows') return openMeetings(t('Meetings'), {})
      const hasStatuses = set === 'statusRows' || set === 'myStatusRows' || set === 'reviewBlockedRows'
      // Gathers the statuses behind every row of the set into one choice. For other sets this is
      // false, and spreading false adds nothing to the query.
      const chosen = hasStatuses && choose({ statuses: rows[set].flatMap(({ statuses }) => statuses) })
      // Status sets also hold finished tasks, so "open" would make their report smaller than their
      // total.
      const signal = set === 'statusRows' || set === 'myStatusRows' ? undefined : 'open'
      followQuery({ signal, ...chosen }, t('Total'), isOwnSet(set))
    }

    return {
      rows,
      today,
      isWide,
      project,
      meetings: { isCounted: !!meetings, error: meetingsError, reload: reloadMeetings },
      reportOn,
      reportOnSignal: signal =>
        address(
          queryOfSignal(signal, today),
          { open: t('Open'), overdue: t('Overdue'), dueToday: t('Due today'), completed: t('Completed') }[signal],
        ),
      openMeetings,
      followQuery,
      // Without a row the whole chart is meant. Otherwise the set is asked before the series,
      // since an accepted row needs more than its day: for 4 March it opens { day, accepted: true
      // }, while the series "meetings" or "minutes" of that day opens { day } alone. What is left
      // counts tasks and goes to a report.
      follow(set, row, series) {
        if (!row) return followAll(set)
        // Rows of days have no name and are told by their key, so either may be missing here.
        const { key = '', name = '' } = row
        if (set === 'responseRows') openMeetings(name, { response: key as NonNullable<MeetingChoice['response']> })
        else if (set === 'organizerRows') openMeetings(name, { organizer: key })
        else if (set === 'acceptedRows') openMeetings(sayDay(key), { day: key, accepted: true })
        else if (series === 'meetings' || series === 'minutes') openMeetings(sayDay(key), { day: key })
        else void navigate(reportOn(set, row as never, series))
      },
    }
  }, [
    counted,
    meetings,
    meetingsError,
    reloadMeetings,
    project,
    t,
    language,
    formatDate,
    statuses,
    priorities,
    everybody,
    email,
    navigate,
  ])
}
