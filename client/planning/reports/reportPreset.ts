/*
 * Flattens a report question into an object that can be stored, and turns such an object back into
 * a question. The way back writes an address first and has readReportAddress read it, so a stored
 * preset passes the same checks and gets the same defaults as a link.
 */
import { type ReportQuestion, readReportAddress } from '#client/planning/reports/reportAddress.ts'
import { PLANNING_QUERY_KEYS } from '#common/planning/planningQuery.ts'
import type { ReportScope, WorkRelation } from '#common/planning/planningReport.ts'
import type { WorkReportStatus } from '#common/planning/workReport.ts'

/** A report as a pin keeps it: what it asks, and never what it has answered. */
export interface WorkReportPreset extends ReportScope {
  relation: WorkRelation
  include_subtasks: boolean
  focus: 'tasks' | 'planning'
  status: WorkReportStatus
  project: string
  search: string
  due_day: string
  target: number
  /** What is asked of planned work, as the address of its report says it. */
  planning: string
}

/**
 * The filter looks at the text and not at the value: a target of 0 stays as "0", while "" and
 * undefined go.
 */
const textOf = (parameters: Record<string, unknown>) => {
  const given = Object.entries(parameters).flatMap(([name, value]) =>
    typeof value === 'string' || typeof value === 'number' ? [[name, String(value)] as [string, string]] : [],
  )
  return new URLSearchParams(given.filter(([, value]) => value)).toString()
}

/**
 * The planning query is kept as address text with its p_ names: view "workload" and threshold 3
 * give p_view=workload and p_threshold=3. For a report of tasks it is "", so its query is not
 * stored.
 */
export const presetOf = ({ scope, isPlanning, query, ...question }: ReportQuestion): WorkReportPreset => ({
  ...scope,
  relation: question.relation,
  include_subtasks: question.include_subtasks,
  focus: isPlanning ? 'planning' : 'tasks',
  status: question.status,
  project: question.project,
  search: question.search,
  due_day: question.due_day,
  target: question.target,
  planning: isPlanning ? textOf(Object.fromEntries(PLANNING_QUERY_KEYS.map(key => [`p_${key}`, query[key]]))) : '',
})

/** How the page `Reports` is asked for the same. Others may have written the preset. */
export function addressOfPreset(preset: object) {
  const given: Partial<Record<keyof WorkReportPreset, unknown>> = preset
  const { kind, scope_id, member_email, compare_email, include_subtasks, focus, planning, due_day, ...rest } = given
  // These names have to match those that readReportAddress reads. Subtasks are written just when
  // they are left out, as the reader includes them unless it finds "0".
  const asked = textOf({
    relation: rest.relation,
    status: rest.status,
    project: rest.project,
    search: rest.search,
    target: rest.target,
    due: due_day,
    planning: focus === 'planning' ? 1 : undefined,
    subtasks: include_subtasks === false ? '0' : undefined,
    subject: member_email,
    compare: compare_email,
    ...(kind !== 'default' && { report_scope: kind, report_id: scope_id ?? member_email }),
  })
  // The stored planning text comes second because URLSearchParams.get answers with the first value
  // of a name, so the fields above win over a repeated name.
  return [asked, typeof planning === 'string' && planning].filter(Boolean).join('&')
}

export const questionOfPreset = (preset: object) => readReportAddress(new URLSearchParams(addressOfPreset(preset)))
