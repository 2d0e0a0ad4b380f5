import { useRecords } from '#client/core/data/useRecords.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/sections/repeat/copy.ts'
import { saveRepeatRule } from '#client/tasks/sections/repeat/data.ts'
import { RepeatRow } from '#client/tasks/sections/repeat/RepeatRow.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import type { AutomationSchedule } from '#common/automations/schedule.ts'

/** How the open task repeats. */
export default function TaskRepeat() {
  const t = useText()
  const { task, capabilities } = useTaskDetail()
  const { records } = useRecords('RepeatRule', { query: { task_id: task.id }, limit: 1 })
  const [rule] = records

  async function save(wanted: AutomationSchedule | null) {
    const known = { taskId: task.id, automationRuleId: rule?.id, version: rule?.version }
    if (wanted) await saveRepeatRule({ ...known, schedule: wanted })
    else if (rule) await saveRepeatRule({ ...known, schedule: rule.schedule, action: 'disable' })
    if (wanted) toast({ title: t('Recurring schedule saved') })
  }
  return (
    <RepeatRow
      task={task}
      schedule={rule?.is_active ? rule.schedule : undefined}
      canEdit={capabilities.canEdit}
      onSave={save}
    />
  )
}
