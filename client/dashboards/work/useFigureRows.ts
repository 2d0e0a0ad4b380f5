import { useMemo } from 'react'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import type { Figures } from '#client/dashboards/work/FiguresContext.ts'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { queryOfFigure } from '#common/dashboards/figures/queryOfFigure.ts'
import type { WorkFigures } from '#common/dashboards/figures/workFigures.ts'
import { createWorkRows, type FigureWords } from '#common/dashboards/figures/workRows.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

interface Counted {
  figures: WorkFigures
  countedAt: Date
}

/** The figures in the person's language, each with the address of its report. */
export function useFigureRows(counted: Counted | undefined, project: string): Figures | null {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { statuses } = useTaskPlaces()
  const { everybody } = useMemberDirectory()
  const email = useAuth().user?.email.toLowerCase() ?? ''

  return useMemo(() => {
    if (!counted) return null
    const { figures, countedAt } = counted
    const { today, workspace_wide: isWide } = figures
    const priority = (value: string) => describeTaskPriority(value, language).label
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
    }
    const rows = createWorkRows(figures, {
      word: key => names[key],
      describeStatus(status) {
        const option = findStatusOption(statuses, { status })
        const name = localizedStatusLabel(option ?? status, language) || t('No status')
        return { key: name, name, color: option?.color ?? undefined }
      },
      nameOf: person => (person ? personName(findProfiles(everybody, [person])[0]!) : t('Unassigned')),
      // Short names of days are whole words in Persian.
      nameDay: day => formatDate(day, { weekday: language === 'fa' ? 'narrow' : 'short' }),
    })

    const ownWork = { scope: { kind: 'member', scope_id: email }, relation: 'owned' } as const
    const address = (query: PlanningQuery, label: string, isOwn = false) =>
      planningReportAddress(
        { workspace_id: getActiveWorkspaceId(), ...((isOwn || !isWide) && ownWork) },
        { view: 'health', location: project && `list:${project}`, ...query, chart_label: label },
      )
    return {
      rows,
      today,
      isWide,
      project,
      reportOn(set, row, series) {
        const label = 'name' in row ? row.name : formatDate(row.key, { weekday: 'long', day: 'numeric', month: 'long' })
        const isOwn = set === 'personalDueRows' || set === 'myStatusRows'
        return address(queryOfFigure(set, row, { today, countedAt }, series), label, isOwn)
      },
      reportOnSignal: signal =>
        signal === 'today'
          ? address({ signal: 'open', basis: 'due', from: today, to: today }, t('Due today'))
          : address({ signal }, { open: t('Open'), overdue: t('Overdue'), completed: t('Completed') }[signal]),
    }
  }, [counted, project, t, language, formatDate, statuses, everybody, email])
}
