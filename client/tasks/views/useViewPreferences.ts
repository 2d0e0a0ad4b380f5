import { useMemo } from 'react'
import { useTaskViewPreferences } from '#client/tasks/list/useTaskViewPreferences.ts'
import type { RecordOf } from '#common/core/records.ts'
import { viewPreferencesFromSavedView } from '#common/tasks/views/savedViews.ts'

/** How somebody looks at a saved view: as it is saved, until they change something for themselves. Without one, at the place. */
export function useViewPreferences(scope: string, view: RecordOf<'View'> | undefined) {
  const defaults = useMemo(
    () =>
      view && { ...viewPreferencesFromSavedView(view), updatedAt: Date.parse(view.arranged_at ?? view.updated_date) },
    [view],
  )
  return useTaskViewPreferences(scope, defaults)
}
