import type { ComponentProps } from 'react'
import { useText } from '#client/tasks/copy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RowGroup } from '#client/ui/table/RowGroup.tsx'

interface TaskGroupProps extends Omit<ComponentProps<typeof RowGroup>, 'tools'> {
  /** Begins a new task in the group. Missing for whoever may not add any. */
  onAdd?: () => void
}

/** Some of the tasks of a `TaskTable` under a heading that folds them. */
export function TaskGroup({ onAdd, ...group }: TaskGroupProps) {
  const t = useText()
  return (
    <RowGroup
      {...group}
      tools={
        onAdd && (
          <RiridaIconButton data-adds-task label={t('Add Task')} onClick={onAdd}>
            <RiridaPlus size={16} />
          </RiridaIconButton>
        )
      }
    />
  )
}
