import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskSection } from '#client/tasks/detail/TaskSection.tsx'
import { useText } from '#client/tasks/time/copy.ts'
import { openTaskTime } from '#client/time/shared/openTaskTime.ts'
import { Button } from '#client/ui/kit/Button.tsx'

const TimeEntries = lazyPage(() => import('#client/time/shared/TimeEntries.tsx'), 'TimeEntries')

/** When people have worked on the open task. */
export default function TaskTimeLog() {
  const t = useText()
  const { task, capabilities } = useTaskDetail()
  const add = capabilities.canLogTime && (
    <Button variant="secondary" size="sm" onClick={() => openTaskTime({ taskId: task.id })}>
      {t('Log time')}
    </Button>
  )
  return (
    <TaskSection title={t('Time log')} actions={add}>
      <Suspense>
        <TimeEntries taskId={task.id} revision={task.logged_seconds ?? 0}>
          {/* Not everybody sees the time of others. */}
          <p className="text-muted">
            {task.logged_seconds ? t('You have logged no time yet.') : t('No time logged yet.')}
          </p>
        </TimeEntries>
      </Suspense>
    </TaskSection>
  )
}
