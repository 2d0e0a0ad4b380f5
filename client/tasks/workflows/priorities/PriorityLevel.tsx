/*
 * Offers the built-in priority flags in a select, each drawn as its flag. It holds no state: the
 * current level comes in as `value`, and a pick goes straight to `onChange`. The cast to `Level`
 * there relies on the options coming from `DEFAULT_TASK_PRIORITY_FLAGS` alone.
 */
import { useText } from '#client/tasks/workflows/copy.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import { DEFAULT_TASK_PRIORITY_FLAGS, type PriorityLevel as Level } from '#common/tasks/priorities.ts'

/** Which built-in priority one is as important as that people have added. */
export function PriorityLevel({ value, onChange }: { value: Level; onChange: (level: Level) => void }) {
  const t = useText()
  return (
    <Select value={value} onValueChange={level => onChange(level as Level)}>
      <SelectTrigger aria-label={t('Priority level')}>
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {DEFAULT_TASK_PRIORITY_FLAGS.map(({ value }) => (
          <SelectItem key={value} value={value}>
            <TaskPriorityFlag value={value} />
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
