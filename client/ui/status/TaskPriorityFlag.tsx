import type { CSSProperties } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { describeTaskPriority, type TaskPriority } from '#common/tasks/priorities.ts'

interface TaskPriorityFlagProps {
  /** What the task stores. */
  value: string | null | undefined
  /** Those that the task can have. */
  priorities?: readonly TaskPriority[]
  className?: string
}

/** The flag of a priority, and its name. */
export function TaskPriorityFlag({ value, priorities, className }: TaskPriorityFlagProps) {
  const { language } = useLanguage()
  const { color, label } = describeTaskPriority(value, language, priorities)
  return (
    <span
      className={classNames('rd-tone-own inline-flex max-w-full min-w-0 items-center gap-sm', className)}
      style={{ '--tone': color } as CSSProperties}
    >
      <RiridaFlag size={14} color={color} className="flex-none" />
      <bdi className="truncate">{label}</bdi>
    </span>
  )
}
