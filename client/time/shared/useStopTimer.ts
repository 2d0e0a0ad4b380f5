import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/time/copy.ts'
import { stopTimer } from '#client/time/data.ts'
import { askForHours } from '#client/time/shared/openTaskTime.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { RecordOf } from '#common/core/records.ts'
import { sayDuration } from '#common/core/text/durations.ts'

/** Stops a timer, and says how much time it has counted. If that fails it runs on. */
export function useStopTimer() {
  const t = useText()
  const { language } = useLanguage()
  return (timer: RecordOf<'RunningTimer'>) =>
    attempt(
      async () => {
        const { entry, forgotten } = await stopTimer(timer)
        if (forgotten) askForHours(forgotten)
        if (!entry) return
        const minutes = Math.round(entry.duration_seconds / 60)
        if (minutes) toast({ title: t('{0} logged', sayDuration(minutes, language)) })
      },
      { failed: t('Could not stop timer') },
    )
}
