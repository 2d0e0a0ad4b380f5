import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/links/review/copy.ts'
import { TaskReview } from '#client/tasks/links/review/TaskReview.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { isStatusDoubtful, normalizeEditReminderSetting } from '#common/tasks/taskEditReminder.ts'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'

/** Reminds people who want it of the status of a task of theirs that is overdue, or that nobody has touched for long. */
export default function StatusReminder() {
  const t = useText()
  const { user } = useAuth()
  const { task, capabilities } = useTaskDetail()
  const today = useToday()
  const [state, setState] = useState<'asked' | 'answered'>()
  const setting = normalizeEditReminderSetting(user?.task_edit_reminder)
  const isDoubtful = isStatusDoubtful(task, setting, user?.email ?? '', today)
  if (state === 'answered' || !isDoubtful || !capabilities.canChangeStatus || isTaskComplete(task)) return
  return (
    <>
      <Notice
        tone="neutral"
        data-open-status-reminder
        action={
          <>
            <Button variant="secondary" size="sm" onClick={() => setState('asked')}>
              {t('Review status')}
            </Button>
            <Button variant="ghost" size="sm" onClick={() => setState('answered')}>
              {t('Dismiss')}
            </Button>
          </>
        }
      >
        {t('Is the status of this task up to date?')}
      </Notice>
      {state === 'asked' && (
        <TaskReview
          fields={['status']}
          staysOpen
          onDone={() => setState('answered')}
          onCancel={() => setState(undefined)}
        />
      )}
    </>
  )
}
