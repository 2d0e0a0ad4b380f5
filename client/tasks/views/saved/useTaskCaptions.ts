import { useMemo } from 'react'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { type TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

/** Where tasks lie and in which task, as far as the person wants to see that. Of the tasks around them, those at hand are known. */
export function useTaskCaptions(
  tasks: readonly RecordOf<'Task'>[],
  { scope_type }: RecordOf<'View'>,
  { showTaskLocations, showParentNames }: Pick<TaskViewPreferences, 'showTaskLocations' | 'showParentNames'>,
) {
  const t = useText()
  const { spaces, lists } = usePlaces()
  return useMemo(() => {
    if (!showTaskLocations && !showParentNames) return
    const isWide = scope_type === 'WORKSPACE' // else the page says which space it is
    const names = new Map([...(isWide ? spaces : []), ...lists].map(({ id, name }) => [id, name]))
    const titles = new Map(showParentNames ? tasks.map(({ id, title }) => [id, title]) : [])
    return ({ space_id, list_id, parent_task_id }: RecordOf<'Task'>) => {
      const place = showTaskLocations ? [space_id, list_id].flatMap(id => names.get(id ?? '') ?? []).join(' / ') : ''
      const parent = titles.get(parent_task_id ?? '')
      return joinFacts([place, parent && t('Within: {0}', parent)])
    }
  }, [tasks, scope_type, spaces, lists, showTaskLocations, showParentNames, t])
}
