import { useState } from 'react'
import { useText } from '#client/tasks/actions/copy.ts'
import { TaskActions } from '#client/tasks/actions/TaskActions.tsx'
import type { TaskMenu } from '#client/tasks/actions/taskQuestions.ts'
import { useTaskCapabilities } from '#client/tasks/detail/useTaskCapabilities.ts'
import { useTasksHeld } from '#client/tasks/rows/useTasksHeld.ts'
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from '#client/ui/kit/DropdownMenu.tsx'
import { noteMenuOrigin } from '#client/ui/kit/useFocusOrigin.ts'

interface TaskContextMenuProps extends TaskMenu {
  onClose: () => void
}

/** One menu for all rows: thousands of them have none of their own. */
export default function TaskContextMenu({ task, at, onClose, ...ways }: TaskContextMenuProps) {
  const t = useText()
  const { capabilities } = useTaskCapabilities(task)
  const [origin] = useState(() => document.activeElement)
  useTasksHeld()
  return (
    <DropdownMenu open onOpenChange={onClose}>
      <DropdownMenuTrigger>
        <span aria-hidden className="fixed size-0" style={{ left: at.x, top: at.y }} />
      </DropdownMenuTrigger>
      <DropdownMenuContent
        ref={menu => noteMenuOrigin(menu, origin)}
        className="max-h-(--radix-popper-available-height)"
        aria-label={t('Actions for {0}', task.title)}
        aria-labelledby={undefined}
        onCloseAutoFocus={event => {
          event.preventDefault()
          // Unless the chosen item has opened a field.
          if (document.activeElement === document.body && origin instanceof HTMLElement) origin.focus()
        }}
      >
        <TaskActions task={task} can={capabilities} at={at} {...ways} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
