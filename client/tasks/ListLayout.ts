import type { ComponentType } from 'react'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import type { TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

/** What a layout is told. It stands in a `TaskTable`, so that `useTaskTable()` tells it the rest. */
export interface ListLayoutProps {
  list: RecordOf<'List'>
  /**
   * The tasks that the person wants to see, for `useRecords('Task', { ...search, sort, limit })` and for functions of the
   * server that count them. Subtasks are among them if these are to show.
   */
  search: PageSearchOf<'Task'>
  /** The newest tasks of the list, without subtasks. Most lists have no more. */
  newest: readonly RecordOf<'Task'>[]
  /** The statuses that show, in their order, with the tasks that have them. */
  columns: readonly CountedStatus[]
  canAddTasks: boolean
  preferences: TaskViewPreferences
  onChange: (patch: Partial<TaskViewPreferences>) => void
}

/**
 * A way in which the tasks of a list stand. Each is the default export of a file `something.layout.ts`, wherever that lies:
 *
 *     export default {
 *       key: 'timeline',
 *       title: ['Timeline', 'خط زمان', 'Zaman çizgisi'],
 *       order: 20,
 *       icon: RiridaRoadmap,
 *       load: () => import('#client/tasks/views/simple/ListTimelineView.tsx'),
 *     } satisfies ListLayout
 */
export interface ListLayout {
  /**
   * What the address calls it: `/ListView?list_id=…&view=timeline`. The board, the table and the Gantt chart are kept among the
   * person's preferences instead, and stand in the menu of the toolbar.
   */
  key: string
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  /** Where it stands in its menu: small numbers first. */
  order: number
  icon: RiridaIcon
  load: () => Promise<{ default: ComponentType<ListLayoutProps> }>
  /** It shows no subtasks among the other tasks, even if the person wants to see them. */
  hasNoSubtasks?: boolean
  /** Its tasks follow each other in time, or do not show at all: nobody sorts them. */
  hasOwnOrder?: boolean
}
