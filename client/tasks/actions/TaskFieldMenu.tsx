import type { ReactElement } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/tasks/actions/copy.ts'
import type { TaskFieldChoice } from '#client/tasks/actions/taskQuestions.ts'
import { useTaskFieldEdits } from '#client/tasks/actions/useTaskFieldEdits.ts'
import { useAssignment } from '#client/tasks/detail/useAssignment.ts'
import { useTasksHeld } from '#client/tasks/rows/useTasksHeld.ts'
import { useWhyAlone } from '#client/tasks/shared/useWhyAlone.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import PeopleMenu from '#client/ui/editors/PeopleMenu.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { useFocusOrigin } from '#client/ui/kit/useFocusOrigin.ts'
import { useTaskTypes } from '#client/ui/status/useTaskTypes.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Who works on a task, or of which type it is, chosen where its menu was. */
export default function TaskFieldMenu({ task, field, at, onClose }: TaskFieldChoice & { onClose: () => void }) {
  const { record = task } = useRecord('Task', task.id)
  const origin = useFocusOrigin(true)
  useTasksHeld()
  function close() {
    onClose()
    returnFocus(origin)
  }
  const Menu = field === 'task_type' ? Types : People
  return (
    <Menu task={record} onClose={close}>
      <span aria-hidden className="fixed size-0" style={{ left: at.x, top: at.y }} />
    </Menu>
  )
}

const PATIENCE_MS = 300

/** As soon as the menu has let it go, unless it is somewhere else by then. */
function returnFocus(origin: HTMLElement | null) {
  const end = Date.now() + PATIENCE_MS
  function look() {
    if (document.activeElement !== document.body) {
      if (Date.now() < end) requestAnimationFrame(look)
    } else origin?.focus()
  }
  look()
}

interface MenuProps {
  task: RecordOf<'Task'>
  onClose: () => void
  /** Where it opens. */
  children: ReactElement
}

function People({ task, onClose, children }: MenuProps) {
  const t = useText()
  const assign = useAssignment()
  const whyAlone = useWhyAlone()
  const edit = useTaskFieldEdits('EDIT')
  async function toggle(email: string, isChosen: boolean) {
    const patch = await assign(task, email, isChosen)
    if (patch && (await edit(task, patch))) toast({ title: t('Assignee updated') })
  }
  return (
    <PeopleMenu
      open
      onOpenChange={onClose}
      selected={task.assignee_emails ?? []}
      onToggle={(email, isChosen) => void toggle(email, isChosen)}
      workspaceId={task.workspace_id ?? undefined}
      whyAlone={whyAlone(task)}
    >
      {children}
    </PeopleMenu>
  )
}

function Types({ task, onClose, children }: MenuProps) {
  const { valueOf, options } = useTaskTypes(task.workspace_id)
  const edit = useTaskFieldEdits('EDIT')
  return (
    <ChoiceMenu
      open
      onOpenChange={onClose}
      value={valueOf(task.task_type)}
      options={options}
      onChange={task_type => void edit(task, { task_type })}
    >
      {children}
    </ChoiceMenu>
  )
}
