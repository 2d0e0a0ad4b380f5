/*
 * Declares what planning offers to the rest of the server: one kind of record, two followers of
 * other records, and the functions that can be called. The schemas at the top are shared, so that
 * both reports take the same scope and the same way of reading. Input is checked against them and
 * access against a rule, while the answers come from the imported readers.
 */
import { z } from 'zod'
import { CHART_GROUPS, CHART_MEASURES } from '#common/dashboards/figures/dashboardTaskChart.ts'
import * as functions from '#common/planning/functions.ts'
import { PLANNING_GROUPS, PLANNING_VIEWS, type PlanningQuery } from '#common/planning/planningQuery.ts'
import { WORK_REPORT_STATUSES } from '#common/planning/workReport.ts'
import { member, memberOrPartner, type Rule } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, timeZone } from '#server/core/inputs.ts'
import type { Shape } from '#server/core/records/rules.ts'
import { readBusiestTasks } from '#server/planning/readBusiestTasks.ts'
import { readPlanningReport } from '#server/planning/readPlanningReport.ts'
import { readTaskChart } from '#server/planning/readTaskChart.ts'
import { readWorkReport } from '#server/planning/readWorkReport.ts'
import { readReportScopes } from '#server/planning/reportScopes.ts'
import { readWorkFigures } from '#server/planning/shared/readWorkFigures.ts'
import { keepOfLists, keepOfSpaces } from '#server/planning/sprintOutcomes.ts'

/**
 * It is optional already. Where a text must be given, as `project` and `search` in the work
 * report, the schema is written out, and even there an empty string passes.
 */
const text = z.string().max(500).optional()
const offset = z.int().min(0).max(1_000_000)

const scope = {
  kind: z.enum(['default', 'workspace', 'team', 'member', 'space', 'list']),
  scope_id: text,
  member_email: text,
  compare_email: text,
}
const reading = {
  relation: z.enum(['assigned', 'owned']),
  include_subtasks: z.boolean(),
  timeZone,
}

/**
 * The shape is tied to PlanningQuery, so the two have to change together. `chart` has a far higher
 * limit of its own than the other texts.
 */
const query: Shape<PlanningQuery> = {
  view: z.enum(PLANNING_VIEWS).optional(),
  basis: text,
  from: day.optional(),
  to: day.optional(),
  signal: text,
  also: text,
  chart: z.string().max(20_000).optional(),
  chart_label: text,
  exclusive_team: text,
  detail: text,
  capacity_person: text,
  threshold: z.int().min(0).max(1000).optional(),
  location: text,
  person: text,
  team: text,
  type: text,
  search: text,
  group: z.enum(PLANNING_GROUPS).optional(),
  cycle: text,
  unit: z.enum(['tasks', 'points', 'hours']).optional(),
  bucket: z.enum(['day', 'week', 'month']).optional(),
  subtasks: z.boolean().optional(),
}

/**
 * Keys that are not named here stay in the value, where a plain z.object would drop them. So a
 * kept task needs only its `id`, and a kept event its `task_id`, whatever else they hold.
 */
const kept = z.looseObject({})

/** Partners report on the spaces and lists that are shared with them, and on nobody's work as such. */
const onPlaceOrMember: Rule<{ kind: string }> = {
  needs: 'workspace',
  // The rule depends on the input: kind "list" also lets a partner in, while "team", "member" or
  // "default" asks for a member.
  check: (input, c) => (['space', 'list'].includes(input.kind) ? memberOrPartner : member).check(input, c),
}

export default feature(functions, f => {
  // Callers cannot write these outcomes, as writing is left to the system. `list_id` may be
  // missing, and then an outcome has only its space as a parent.
  f.record('SprintOutcome', {
    fields: {
      cycle_id: z.string(),
      space_id: z.string(),
      list_id: z.string().nullish(),
      tasks: z.array(kept.extend({ id: z.string() })),
      events: z.array(kept.extend({ task_id: z.string() })),
    },
    parent: ['List', 'Space'],
    read: 'MANAGE',
    write: 'SYSTEM',
    index: ['cycle_id'],
    projections: { ids: ['cycle_id'] },
    isUnwatched: true,
  })
  // Outcomes are kept from changes to sprints and to lists, each with its own handler.
  f.follow('Sprint', keepOfSpaces)
  f.follow('List', keepOfLists)

  // Each answers only what its caller may see.
  f.function('getWorkReportScopes', { input: {}, access: member }, readReportScopes)
  f.function(
    'getWorkReport',
    {
      input: {
        ...scope,
        ...reading,
        status: z.enum(WORK_REPORT_STATUSES),
        project: z.string().max(100),
        search: z.string().max(500),
        due_day: day.optional(),
        offset,
        page_key: text,
        limit: z.int().min(1).max(100).optional(),
      },
      access: onPlaceOrMember,
    },
    readWorkReport,
  )
  // Unlike the work report, it may be asked without an offset, and for up to 500 rows at once
  // instead of 100.
  f.function(
    'getPlanningReport',
    {
      input: {
        ...scope,
        ...reading,
        calendar: z.enum(['gregorian', 'jalali']).optional(),
        query: z.object(query),
        offset: offset.optional(),
        limit: z.int().min(1).max(500).optional(),
      },
      access: onPlaceOrMember,
    },
    readPlanningReport,
  )
  /** A list, if only its work counts. */
  const project = z.string().max(100).optional()
  // These take no scope, so there is no place that could be shared with a partner, and the plain
  // member rule is enough.
  f.function('getWorkFigures', { input: { timeZone, project }, access: member }, readWorkFigures)
  f.function('getBusiestTasks', { input: { project }, access: member }, readBusiestTasks)
  f.function(
    'getTaskChart',
    {
      input: {
        timeZone,
        group: z.enum(CHART_GROUPS),
        measure: z.enum(CHART_MEASURES),
        project,
      },
      access: member,
    },
    readTaskChart,
  )
})
