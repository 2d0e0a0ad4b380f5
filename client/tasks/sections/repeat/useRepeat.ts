import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/tasks/sections/repeat/copy.ts'
import { saveRepeatRule } from '#client/tasks/sections/repeat/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { AutomationSchedule } from '#common/automations/schedule.ts'

/** How a task repeats, and how that changes. */
export function useRepeat(taskId: string) {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('RepeatRule', { query: { task_id: taskId }, limit: 1 })
  const [rule] = records
  /** Whoever is changing the schedule goes on when it cannot be read once more. */
  const [known, setKnown] = useState<string>()
  if (known !== taskId && (rule || (!isLoading && !error))) setKnown(taskId)

  async function save(wanted: AutomationSchedule | null) {
    const known = { taskId, automationRuleId: rule?.id, version: rule?.version }
    if (wanted) await saveRepeatRule({ ...known, schedule: wanted })
    else if (rule) await saveRepeatRule({ ...known, schedule: rule.schedule, action: 'disable' })
    if (wanted) toast({ title: t('Recurring schedule saved') })
  }
  const running = rule?.is_active ? { schedule: rule.schedule, occursOn: rule.occurs_on } : {}
  return { running, isLoading, error: known === taskId ? null : error, reload, save }
}
