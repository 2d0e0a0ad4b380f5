import { useMemo } from 'react'
import { useParentTitles } from '#client/tasks/rows/useParentTitles.ts'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { type TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

const none: readonly RecordOf<'Task'>[] = []

/** Where tasks lie and in which task, as far as the person wants to see that. */
export function useTaskCaptions(
  tasks: readonly RecordOf<'Task'>[],
  { scope_type }: RecordOf<'View'>,
  { showTaskLocations, showParentNames }: Pick<TaskViewPreferences, 'showTaskLocations' | 'showParentNames'>,
) {
  const t = useText()
  const { spaces, lists } = usePlaces()
  const titles = useParentTitles(showParentNames ? tasks : none)
  return useMemo(() => {
    if (!showTaskLocations && !showParentNames) return
    const isWide = scope_type === 'WORKSPACE' // else the page says which space it is
    const names = new Map([...(isWide ? spaces : []), ...lists].map(({ id, name }) => [id, name]))
    return ({ space_id, list_id, parent_task_id }: RecordOf<'Task'>) => {
      const place = showTaskLocations ? [space_id, list_id].flatMap(id => names.get(id ?? '') ?? []).join(' / ') : ''
      const parent = titles.get(parent_task_id ?? '')
      return joinFacts([place, parent && t('Within: {0}', parent)])
    }
  }, [titles, scope_type, spaces, lists, showTaskLocations, showParentNames, t])
}
