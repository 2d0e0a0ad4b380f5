import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { useAssignedMarks } from '#client/interactions/shared/useAssignedMarks.ts'
import { useNotPutAway } from '#client/ui/destination/useNotPutAway.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import { assignedFields } from '#common/interactions/work/assignedTo.ts'

/** Tasks among those that the dashboard counts. Without a search there are none. */
export function useWorkTasks(wanted: PageSearchOf<'Task'> | null) {
  const { isWide, project } = useFigures()
  const email = useAuth().user?.email.toLowerCase() ?? ''
  const marks = useAssignedMarks(email)
  const notPutAway = useNotPutAway()
  const { query, where: asked = [], ...search } = wanted ?? {}
  const where = project ? asked : [...asked, ...notPutAway]
  const whole: PageSearchOf<'Task'> = {
    query: { ...query, ...(project && { list_id: project }) },
    where: isWide ? where : [...where, { field: ['created_by', ...assignedFields], texts: marks }],
    projection: 'task_list',
    ...search,
  }
  return useRecords('Task', wanted && whole)
}

/** Open ones, those that are due first at the front: all, or those with one of these priorities. */
export const useDueTasks = (priority?: string[]) =>
  useWorkTasks({
    query: { is_completed: false, priority },
    where: [{ field: 'is_archived', texts: ['true'], isNot: true }],
    sort: 'due_date',
    limit: 50,
  })
