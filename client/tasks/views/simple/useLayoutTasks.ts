import { countTasks } from '#client/tasks/list/chooseStatuses.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { useSectionTasks } from '#client/tasks/rows/useSectionTasks.ts'

/** The tasks of the list that show, in the order of the page. Those in some of its columns only, if these are named. */
export function useLayoutTasks({ list, newest, columns, search }: ListLayoutProps, some = columns) {
  const isAll = some === columns && !search.query?.status
  const count = countTasks(some)
  const values = isAll ? undefined : some.flatMap(column => column.values)
  return { count, ...useSectionTasks({ listId: list.id, where: search.where, newest, values, count }) }
}
