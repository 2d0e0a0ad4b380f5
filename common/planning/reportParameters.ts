import { PLANNING_QUERY_KEYS, type PlanningQuery } from '#common/planning/planningQuery.ts'
import type { ReportScope, WorkRelation } from '#common/planning/planningReport.ts'

export interface ReportPlace {
  workspace_id: string | null | undefined
  /** The widest that the reader may see, unless another is named. */
  scope?: ReportScope
  relation?: WorkRelation
  include_subtasks?: boolean
}

/** How the address of a report keeps what is asked of it. What is not asked has no value. */
export const planningParameters = (query: PlanningQuery) =>
  Object.fromEntries(PLANNING_QUERY_KEYS.map(key => [`p_${key}`, query[key]]))

/** The parameters of the page \`Reports\` that asks this. */
export const reportParameters = (
  { workspace_id, scope = { kind: 'default' }, relation = 'assigned', include_subtasks = true }: ReportPlace,
  query: PlanningQuery,
) => ({
  workspace_id,
  planning: 1,
  relation,
  subject: scope.member_email,
  compare: scope.compare_email,
  subtasks: include_subtasks ? undefined : 0,
  ...(scope.kind !== 'default' && {
    report_scope: scope.kind,
    report_id: scope.scope_id ?? scope.member_email,
  }),
  ...planningParameters(query),
})
