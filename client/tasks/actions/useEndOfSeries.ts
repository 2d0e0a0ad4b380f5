import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/tasks/actions/copy.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Says before or after a task goes that others come only from it, if it repeats. */
export function useEndOfSeries({ id: task_id, workspace_id }: RecordOf<'Task'>) {
  const t = useText()
  const query = { task_id, is_active: true }
  const { records } = useRecords('RepeatRule', { query, limit: 1 }, { workspaceId: workspace_id ?? undefined })
  return records.length ? t('It repeats: without it no further ones come.') : ''
}
