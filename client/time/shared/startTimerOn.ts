import { textIn } from '#client/time/copy.ts'
import { beginTimer } from '#client/time/data.ts'
import { askForHours } from '#client/time/shared/openTaskTime.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

/** Counts the person's time on a task from now on. It shows over every page, in all their tabs. */
export function startTimerOn(task_id: string) {
  const t = textIn()
  return attempt(
    async () => {
      const forgotten = await beginTimer(task_id)
      if (forgotten) askForHours(forgotten)
    },
    { done: t('Timer started'), failed: t('Could not start timer') },
  )
}
