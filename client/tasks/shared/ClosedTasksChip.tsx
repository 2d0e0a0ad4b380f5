import { useText } from '#client/tasks/copy.ts'
import { useShowClosedTasks } from '#client/tasks/shared/useShowClosedTasks.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'

interface ClosedTasksChipProps {
  /** How many there are, if that is known. */
  count?: number
  className?: string
}

/** Shows closed tasks among the others, wherever there are some. */
export function ClosedTasksChip({ count, className }: ClosedTasksChipProps) {
  const t = useText()
  const [isShown, setIsShown] = useShowClosedTasks()
  if (count === 0) return null
  return (
    <Chip
      isSwitch
      data-show-closed-tasks-toggle
      className={className}
      count={count}
      aria-pressed={isShown}
      onClick={() => setIsShown(!isShown)}
    >
      <RiridaEye size={14} />
      <span>{t('Show closed tasks')}</span>
    </Chip>
  )
}
