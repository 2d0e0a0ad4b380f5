/*
 * Builds the request for a report of planned work and hands it to useReport, together with how to
 * read a page, count its rows and join it to those before.
 */
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useWorkspaceCalendar } from '#client/core/text/useWorkspaceCalendar.ts'
import { getPlanningReport } from '#client/planning/data.ts'
import { planningViews } from '#client/planning/reports/planningViews.ts'
import type { ReportQuestion } from '#client/planning/reports/reportAddress.ts'
import { useReport } from '#client/planning/shared/useReport.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'

const count = ({ rows }: PlanningReport) => rows.length
/**
 * Figures come from the newest page, and only the rows add up.
 */
const join = (before: PlanningReport, next: PlanningReport): PlanningReport => ({
  ...next,
  rows: [...before.rows, ...next.rows],
})

export type PlanningQuestion = Pick<ReportQuestion, 'scope' | 'relation' | 'include_subtasks' | 'query'>

/** What a view of planned work says, with so many tasks at a time. */
export function usePlanningAnswer({ scope, relation, include_subtasks, query }: PlanningQuestion, limit: number) {
  const timeZone = useTimeZone()
  const calendar = useWorkspaceCalendar()
  // The capacity of one person is grouped by list, other questions as their view prefers; a group
  // in the query wins over both.
  const isOfWorker = query.detail === 'capacity' && !!query.capacity_person
  const request = {
    ...scope,
    relation,
    include_subtasks,
    timeZone,
    calendar,
    query: { ...query, group: query.group ?? (isOfWorker ? 'list' : planningViews[query.view ?? 'health'].group) },
    limit,
  }
  // As text, an equal request is the same key on each render, and the offset stays out of it.
  return useReport<PlanningReport>(JSON.stringify(request), {
    read: offset => getPlanningReport({ ...request, offset }),
    count,
    join,
  })
}
