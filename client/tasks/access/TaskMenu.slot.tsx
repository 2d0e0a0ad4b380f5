import { requestAccess } from '#client/sharing/shared/requestAccess.ts'
import { useMayAsk } from '#client/sharing/shared/useMayAsk.ts'
import { useSharingRules } from '#client/sharing/shared/useSharingRules.ts'
import { useText } from '#client/tasks/access/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { DropdownMenuItem } from '#client/ui/kit/DropdownMenu.tsx'
import { mayRequest } from '#common/sharing/mayRequest.ts'

/** For whoever reads a task and would like to change it. */
export default function AskToEdit() {
  const t = useText()
  const { task, capabilities, isLocked, isWhole } = useTaskDetail()
  const mayAsk = useMayAsk()
  const isOpen = mayRequest(useSharingRules(), 'EDIT')
  if (!mayAsk || !isOpen || !isWhole || capabilities.canEdit || isLocked || task.personal_list) return null
  const ask = () =>
    requestAccess(
      { kind: 'Task', item: task.id, action: 'EDIT' },
      t('Request submitted. Check your Inbox for the decision.'),
    )
  return (
    <DropdownMenuItem onSelect={() => void ask()}>
      <RiridaPencil size={16} />
      {t('Request edit access')}
    </DropdownMenuItem>
  )
}
