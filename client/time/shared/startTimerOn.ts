import { writePreference } from '#client/core/device/usePreference.ts'
import { textIn } from '#client/time/copy.ts'
import { beginTimer } from '#client/time/data.ts'
import { timerKey } from '#client/time/shared/timerOnDevice.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

/** Counts the person's time on a task from now on. It shows over every page, in all their tabs. */
export async function startTimerOn(task_id: string) {
  const t = textIn()
  const hasStarted = await attempt(() => beginTimer(task_id), {
    done: t('Timer started'),
    failed: t('Could not start timer'),
  })
  if (hasStarted) writePreference(timerKey, true)
}
