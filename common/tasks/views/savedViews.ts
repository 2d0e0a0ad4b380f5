import { normalizeViewPreferences, type TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

/** What a saved view holds. What only other versions know of is kept for them. */
export interface ViewConfiguration {
  /** Where it was saved, as "list:" with the id of a list. */
  source_scope?: string
  preferences?: Record<string, unknown>
}

/** What stays with each person, whichever arrangement they use. */
const personalKeys = ['defaultViewId', 'pinnedViewIds', 'favoriteViewIds', 'updatedAt'] as const

export function stripPersonalViewKeys(preferences: TaskViewPreferences) {
  const stripped: Partial<TaskViewPreferences> = { ...preferences }
  for (const key of personalKeys) delete stripped[key]
  return stripped
}

/** How somebody looks at tasks who uses a saved view. */
export const viewPreferencesFromSavedView = ({ config_json }: { config_json: ViewConfiguration }) =>
  stripPersonalViewKeys(normalizeViewPreferences(config_json.preferences))
