import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/tasks/sections/repeat/copy.ts'
import { saveRepeatRule } from '#client/tasks/sections/repeat/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { AutomationSchedule } from '#common/automations/schedule.ts'

/** How a task repeats, and how that changes. */
export function useRepeat(taskId: string) {
  const t = useText()
  const { records, isLoading } = useRecords('RepeatRule', { query: { task_id: taskId }, limit: 1 })
  const [rule] = records

  async function save(wanted: AutomationSchedule | null) {
    const known = { taskId, automationRuleId: rule?.id, version: rule?.version }
    if (wanted) await saveRepeatRule({ ...known, schedule: wanted })
    else if (rule) await saveRepeatRule({ ...known, schedule: rule.schedule, action: 'disable' })
    if (wanted) toast({ title: t('Recurring schedule saved') })
  }
  return { schedule: rule?.is_active ? rule.schedule : undefined, isLoading, save }
}
