import type { ReportActionItem } from '#common/assistant/meetings/meetingReport.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

type Task = RecordOf<'Task'>

/** The tasks that were made of what people said in a call, as far as somebody may see them. */
export const readTasks = (c: Pick<Reading, 'everywhere'>, callId: string) =>
  c.everywhere.list('Task', { query: { source_call_id: callId }, sort: 'created_date', limit: 500 })

/** Says of each item which task was made of it, by the words that both come from. The other tasks are left. */
export function matchTasks(items: ReportActionItem[], tasks: Task[]) {
  const left = [...tasks]
  const linked = items.map(item => {
    const at = left.findIndex(
      ({ source_transcript_id: source }) => !!source && item.evidenceSegmentIds?.includes(source),
    )
    const [task] = at < 0 ? [] : left.splice(at, 1)
    return task ? { ...item, taskId: task.id } : item
  })
  return { linked, left }
}
