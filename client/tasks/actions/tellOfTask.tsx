import { Link } from 'react-router'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { useText } from '#client/tasks/actions/copy.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Says what has become of a task, and leads there: it may lie in another list, or far below. */
export const tellOfTask = (title: string, { id, title: description }: RecordOf<'Task'>) =>
  toast({ title, description, action: <OpenTask id={id} /> })

function OpenTask({ id }: { id: string }) {
  const t = useText()
  const taskModalBackground = useTaskBackground()
  return (
    <ToastAction asChild>
      <Link to={taskAddress(id)} state={{ taskModalBackground }}>
        {t('Open')}
      </Link>
    </ToastAction>
  )
}
