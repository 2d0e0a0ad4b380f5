import type { ComponentType } from 'react'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import type { TaskViewField, TaskViewPreferences } from '#common/tasks/viewPreferences.ts'
import type { ViewType } from '#common/tasks/views/savedViews.ts'

/** What the layout of a saved view is told. It stands in a `TaskTable`. What anybody changes shows by itself. */
export interface SavedViewProps {
  view: RecordOf<'View'>
  /** Where its tasks lie, as far as that decides what they can have. */
  place?: { list_id?: string; space_id?: string }
  /** Those that fit its filters and that the person may see, in its order, as far as they are loaded. */
  tasks: readonly RecordOf<'Task'>[]
  /** Reads more of them, if there are more. */
  loadMore?: () => void
  /** What finds all of them, for layouts that read a part of their own, as each column of a board does. */
  search: Pick<PageSearchOf<'Task'>, 'query' | 'where'>
  /** The statuses that show, in their order, with all tasks that have them, loaded or not. */
  columns: readonly CountedStatus[]
  /** What the columns of a table are called. */
  catalogue: readonly TaskViewField[]
  preferences: TaskViewPreferences
  onChange: (patch: Partial<TaskViewPreferences>) => void
}

/**
 * A type of saved views with the layout that shows them. Each is the default export of a file `something.viewType.ts`,
 * wherever that lies:
 *
 *     export default {
 *       type: 'MAP',
 *       title: ['Map', 'نقشه', 'Harita'],
 *       description: ['See where the work is.', '…', '…'],
 *       icon: RiridaMap,
 *       load: () => import('#client/tasks/views/insight/SavedViewMap.tsx'),
 *     } satisfies SavedViewType
 */
export interface SavedViewType {
  type: ViewType
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  /** What it is good for, in one line. */
  description: [english: string, persian: string, turkish: string]
  icon: RiridaIcon
  load: () => Promise<{ default: ComponentType<SavedViewProps> }>
  /** It reads what it shows by itself, and gets no tasks. */
  readsItself?: boolean
}
