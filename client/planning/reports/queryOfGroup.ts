import type { PlanningGroupKind, PlanningQuery } from '#common/planning/planningQuery.ts'
import type { PlanningGroup } from '#common/planning/planningReport.ts'

/** How a report is narrowed to one of its groups. `label` says to people what they chose. */
export function queryOfGroup(
  group: PlanningGroupKind,
  { key }: Pick<PlanningGroup, 'key'>,
  label: string,
): PlanningQuery {
  const chosen = (choice: object) => ({ chart: JSON.stringify(choice), chart_label: label })
  switch (group) {
    case 'list':
      return { location: key ? `list:${key}` : 'no_list' }
    case 'space':
      return key ? { location: `space:${key}` } : chosen({ spaces: [''] })
    case 'person':
      return { person: key || '__none' }
    case 'type':
      return key ? { type: key } : {}
    case 'status':
      return chosen({ statuses: [key] })
    case 'priority':
      return chosen({ priorities: [key] })
  }
}
