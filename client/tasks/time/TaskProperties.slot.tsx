import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useText } from '#client/tasks/time/copy.ts'
import { openTaskTime } from '#client/time/shared/openTaskTime.ts'
import { startTimerOn } from '#client/time/shared/startTimerOn.ts'
import { useStopTimer } from '#client/time/shared/useStopTimer.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaStop } from '#client/ui/icons/RiridaStop.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { sayShortly } from '#common/core/text/durations.ts'

/** How much time people have logged on the open task. Whoever works on it adds theirs here. */
export default function TaskTime() {
  const t = useText()
  const { language } = useLanguage()
  const { task, capabilities } = useTaskDetail()
  const { canLogTime } = capabilities
  const { records } = useRecords('RunningTimer', { limit: 1 })
  const running = records.find(timer => timer.task_id === task.id)
  const stop = useStopTimer()
  // The hours of partners are in their own workspace.
  if (task.workspace_id !== getActiveWorkspaceId()) return null
  const minutes = (task.logged_seconds ?? 0) / 60 + (task.tracked_time_minutes ?? 0)
  const logged = minutes ? sayShortly(minutes, language) : ''
  if (!logged && !running && !canLogTime) return null
  return (
    <TaskProperty label={t('Timesheet')} isSpare={!logged && !running}>
      {canLogTime ? (
        <button type="button" className="task-property-value" onClick={() => openTaskTime({ taskId: task.id })}>
          {logged && <span>{logged}</span>}
          {logged && <span className="text-muted"> · </span>}
          <span className="font-medium text-primary">{t('Log time')}</span>
        </button>
      ) : (
        <span className="task-property-value">{logged}</span>
      )}
      {running ? (
        <RiridaIconButton label={t('Stop timer')} onClick={() => void stop(running)}>
          <RiridaStop size={12} fill="currentColor" />
        </RiridaIconButton>
      ) : (
        canLogTime && (
          <RiridaIconButton label={t('Start timer')} onClick={() => void startTimerOn(task.id)}>
            <RiridaPlay size={14} />
          </RiridaIconButton>
        )
      )}
    </TaskProperty>
  )
}
