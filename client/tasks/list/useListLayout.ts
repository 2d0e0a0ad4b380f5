import { useSearchParams } from 'react-router'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { TASK_VIEW_TYPES, type TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

const files = import.meta.glob<ListLayout>('../../**/*.layout.ts', { import: 'default', eager: true })

/** All but the list itself, which the page draws. */
const layouts = Object.values(files)
  .toSorted((one, other) => one.order - other.order)
  .map(layout => ({ ...layout, Layout: lazyPage(layout.load, layout.key) }))

const viewTypeOf = (key: string) => TASK_VIEW_TYPES.find(type => type === key)

/** Those that people keep for a list, in the menu of its toolbar, and those that they visit, in its settings. */
export const keptLayouts = layouts.filter(({ key }) => viewTypeOf(key))
export const visitedLayouts = layouts.filter(({ key }) => !viewTypeOf(key))

/** How the tasks of a list stand, as the address says or else as the person has kept it. Nothing stands for the plain list. */
export function useListLayout(
  preferences: TaskViewPreferences,
  onChange: (patch: Partial<TaskViewPreferences>) => void,
) {
  const [address, setAddress] = useSearchParams()
  const find = (wanted: string | null) => layouts.find(({ key }) => key === wanted)
  const visited = address.get('view')
  const layout = visited === 'list' ? undefined : (find(visited) ?? find(preferences.viewType))

  function choose(key: string) {
    const viewType = viewTypeOf(key)
    if (viewType) onChange({ viewType })
    if (viewType && !address.has('view')) return
    setAddress(now => {
      const next = new URLSearchParams(now)
      if (viewType) next.delete('view')
      else next.set('view', key)
      return next
    })
  }
  return [layout, choose] as const
}
