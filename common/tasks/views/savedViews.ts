import { type TaskViewPreferences, normalizeViewPreferences } from '#common/tasks/viewPreferences.ts'

/** How the tasks of a saved view stand, in the order in which people choose among them. */
export const SAVED_VIEW_TYPES = ['LIST', 'BOARD', 'TABLE', 'CALENDAR', 'GANTT', 'WORKLOAD', 'ACTIVITY', 'MAP'] as const
export type ViewType = (typeof SAVED_VIEW_TYPES)[number]

/** What a saved view holds. What only other versions know of is kept for them. */
export interface ViewConfiguration {
  /** Where it was saved, as "list:" with the id of a list. */
  source_scope?: string
  /** All of them must be true of its tasks. */
  filters?: ViewFilter[]
  /** One at most. */
  sort?: { field: string; direction: 'asc' | 'desc' }[]
  columns?: { field: string; visible?: boolean }[]
  preferences?: Record<string, unknown>
  board?: { columnField?: 'status_id' | 'priority' }
  /** Of the workload. */
  dateRange?: { from?: string; to?: string }
  includeUnestimated?: boolean
  fallbackEstimateSec?: number
  /** The kinds of activities that show. */
  types?: string[]
  /** Where new tasks go that are written in the view. */
  defaults?: { defaultListId?: string }
}

export const VIEW_FILTER_FIELDS = ['status_id', 'priority', 'assignee_emails', 'due_date'] as const
export const VIEW_FILTER_OPERATORS = ['IN', 'NOT_IN', 'CONTAINS', 'IS_NULL'] as const

export interface ViewFilter {
  field: (typeof VIEW_FILTER_FIELDS)[number]
  op: (typeof VIEW_FILTER_OPERATORS)[number]
  /** One thing in each text. Older ones hold several in one text, between commas. */
  value: string | string[]
}

/** What stands in a text between commas. */
export const splitFilter = (text: string) =>
  text
    .split(/[,،;]/)
    .map(part => part.trim())
    .filter(Boolean)

/** Each thing of which a filter speaks. */
export const filterTexts = ({ value }: Pick<ViewFilter, 'value'>) => [value].flat().flatMap(splitFilter)

/** Whether a place can be shown in this way: a list, or a saved view itself. */
export const isArrangementOf = (
  { id, config_json }: { id: string; config_json: ViewConfiguration },
  scopeKey: string,
) => config_json.source_scope === scopeKey || scopeKey === `view:${id}`

/** What stays with each person, whichever arrangement they use. */
const personalKeys = ['defaultViewId', 'pinnedViewIds', 'favoriteViewIds', 'updatedAt', 'autoSave'] as const

export function stripPersonalViewKeys(preferences: TaskViewPreferences) {
  const stripped: Partial<TaskViewPreferences> = { ...preferences }
  for (const key of personalKeys) delete stripped[key]
  return stripped
}

/** What older views call the fields of tasks. */
const fieldNames: Record<string, string | undefined> = {
  title: 'name',
  status_id: 'status',
  assignees: 'assignee',
  assignee_emails: 'assignee',
  due_date: 'due',
  created_date: 'created',
  updated_date: 'updated',
}
const nameOf = (field: string) => fieldNames[field] ?? field

/** How somebody looks at tasks who uses a saved view. */
export function viewPreferencesFromSavedView({ type, config_json }: { type: string; config_json: ViewConfiguration }) {
  const { columns = [], sort: [sort] = [], preferences } = config_json
  const visible = columns.filter(({ visible }) => visible !== false).map(({ field }) => nameOf(field))
  return stripPersonalViewKeys(
    normalizeViewPreferences({
      visibleFields: columns.length ? visible : undefined,
      viewType: type,
      groupBy: 'none',
      sortField: nameOf(sort?.field ?? 'updated'),
      sortDirection: sort?.direction,
      ...preferences,
    }),
  )
}
