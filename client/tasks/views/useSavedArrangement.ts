import { useEffect, useEffectEvent, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import type { TaskViewPreferences } from '#common/tasks/viewPreferences.ts'
import { isArrangementOf, viewPreferencesFromSavedView } from '#common/tasks/views/savedViews.ts'

interface Arranged {
  /** Where the tasks are, as "list:" with the id of a list. */
  scopeKey: string
  preferences: TaskViewPreferences
  onChange: (patch: Partial<TaskViewPreferences>) => void
}

/** Opens a place as the arrangement says that the address names, or else the person's own choice. Once: then they go on. */
export function useSavedArrangement({ scopeKey, preferences, onChange }: Arranged) {
  const [address] = useSearchParams()
  const { record: view } = useRecord('View', address.get('arrangement') || preferences.defaultViewId)
  const handled = useRef('')
  const apply = useEffectEvent(onChange)
  useEffect(() => {
    if (!view || handled.current === scopeKey) return
    handled.current = scopeKey
    if (isArrangementOf(view, scopeKey)) apply(viewPreferencesFromSavedView(view))
  }, [view, scopeKey])
}
