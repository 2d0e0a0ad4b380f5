import type { WidgetQuery } from '#common/dashboards/saved/widgetQuery.ts'
import type { ChartChoice, PlanningQuery } from '#common/planning/planningQuery.ts'

const bases: Record<string, string> = { created_date: 'created', due_date: 'due', completed_at: 'completed' }
const choices: Record<string, (key: string) => ChartChoice> = {
  status: key => ({ statuses: [key] }),
  priority: key => ({ priorities: [key || 'normal'] }),
  list_id: key => ({ lists: [key] }),
  space_id: key => ({ spaces: [key] }),
  assignee_emails: key => ({ people: [key] }),
}

/** What a report has to be asked for the tasks of a widget, or of one of its groups. */
export function queryOfWidget({ status, groupBy, dateField, from, until }: WidgetQuery, key?: string): PlanningQuery {
  const choice = key === undefined ? undefined : choices[groupBy?.[0]?.field ?? '']?.(key)
  return {
    signal: status as PlanningQuery['signal'],
    ...(dateField && (from || until) && { basis: bases[dateField], from, to: until }),
    ...(choice && { chart: JSON.stringify(choice) }),
  }
}
