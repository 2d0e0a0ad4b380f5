import { Fragment, type ReactNode } from 'react'
import type { TaskSurroundings } from '#client/tasks/actions/taskQuestions.ts'
import { type TaskAction, useTaskActions } from '#client/tasks/actions/useTaskActions.ts'
import {
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { TaskCapabilities } from '#common/tasks/taskCapabilities.ts'

interface TaskActionsProps extends TaskSurroundings {
  task: RecordOf<'Task'>
  can: TaskCapabilities
  /** Further items. */
  children?: ReactNode
}

/** The items of every menu of a task. */
export function TaskActions({ task, can, children, ...surroundings }: TaskActionsProps) {
  const groups = useTaskActions(task, can, surroundings)
  return groups.map((actions, at) => (
    <Fragment key={actions[0]!.id}>
      {at > 0 && <DropdownMenuSeparator />}
      {actions.map(action => (
        <Item key={action.id} action={action} />
      ))}
      {actions.some(({ id }) => id === 'copy-link') && children}
    </Fragment>
  ))
}

function Item({ action: { icon: Icon, label, tone, does } }: { action: TaskAction }) {
  const look = (
    <>
      <Icon size={16} />
      {label}
    </>
  )
  if (typeof does === 'function')
    return (
      <DropdownMenuItem tone={tone} onSelect={() => void does()}>
        {look}
      </DropdownMenuItem>
    )
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>{look}</DropdownMenuSubTrigger>
      <DropdownMenuSubContent>
        {does.map(action => (
          <Item key={action.id} action={action} />
        ))}
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  )
}
