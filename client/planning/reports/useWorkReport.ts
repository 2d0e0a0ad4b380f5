/*
 * Asks for a work report page by page and joins the pages into one answer, as long as they belong
 * to the same state of the work.
 */
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { getWorkReport } from '#client/planning/data.ts'
import type { ReportQuestion } from '#client/planning/reports/reportAddress.ts'
import { useReport } from '#client/planning/shared/useReport.ts'
import type { WorkReport } from '#common/planning/workReport.ts'

/**
 * Restricted tasks take up places in the pages too: after 20 tasks and 5 restricted ones, the next
 * page has to start at 25.
 */
const count = ({ tasks, restricted_tasks }: WorkReport) => tasks.length + restricted_tasks.length

function join(before: WorkReport, next: WorkReport): WorkReport {
  // The work has changed since, so that pages would repeat or leave out a task.
  if (next.page_key !== before.page_key || next.pageOffset !== count(before)) return next
  // The joined answer begins where the first page did, so its offset is 0 while its count grows.
  return {
    ...next,
    pageOffset: 0,
    tasks: [...before.tasks, ...next.tasks],
    restricted_tasks: [...before.restricted_tasks, ...next.restricted_tasks],
  }
}

/** Who has which work, with so many tasks at a time. */
export function useWorkReport(question: ReportQuestion, limit?: number) {
  const { scope, relation, status, project, include_subtasks, search, due_day } = question
  const request = {
    ...scope,
    relation,
    status,
    project,
    include_subtasks,
    search,
    timeZone: useTimeZone(),
    ...(due_day && { due_day }),
    ...(limit && { limit }),
  }
  return useReport<WorkReport>(JSON.stringify(request), {
    read: (offset, before) => getWorkReport({ ...request, offset, page_key: before?.page_key }),
    count,
    join,
  })
}
