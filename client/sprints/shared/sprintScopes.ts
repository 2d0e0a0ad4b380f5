import type { Condition } from '#common/core/search.ts'

/** Which tasks of a list show: all, those planned for its sprints, or the others. */
export type SprintScope = 'all' | 'planned' | 'backlog'

export const sprintScopeCondition = (scope: SprintScope): Condition<'sprint_backlog'>[] | undefined =>
  scope === 'all' ? undefined : [{ field: 'sprint_backlog', texts: ['true'], isNot: scope === 'planned' }]
