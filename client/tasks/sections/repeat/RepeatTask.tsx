import RepeatDialog from '#client/tasks/sections/repeat/RepeatDialog.tsx'
import { useRepeat } from '#client/tasks/sections/repeat/useRepeat.ts'
import type { RecordOf } from '#common/core/records.ts'

/** The same dialog over any page, for a task that need not be open. */
export default function RepeatTask({ task, onClose }: { task: RecordOf<'Task'>; onClose: () => void }) {
  const { schedule, isLoading, save } = useRepeat(task.id)
  return !isLoading && <RepeatDialog task={task} schedule={schedule} onSave={save} onClose={onClose} />
}
