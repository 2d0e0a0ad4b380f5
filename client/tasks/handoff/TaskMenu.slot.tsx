import { useRecords } from '#client/core/data/useRecords.ts'
import { openTaskHandoff } from '#client/interactions/shared/openTaskHandoff.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/handoff/copy.ts'
import { isOfPartner, useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { DropdownMenuItem } from '#client/ui/kit/DropdownMenu.tsx'

const active = { query: { status: 'ACTIVE' }, limit: 1 } as const

/** For workspaces that are connected with others. */
export default function SendToPartner() {
  const t = useText()
  const { task, isWhole, capabilities } = useTaskDetail()
  const { records: interactions } = useRecords('Interaction', active, { workspaceId: task.workspace_id ?? undefined })
  const isVisitor = isOfPartner(useShellContext(), task.workspace_id)
  if (isVisitor || !interactions.length || !isWhole || !capabilities.canEdit || task.personal_list) return null
  return (
    <DropdownMenuItem onSelect={() => openTaskHandoff({ task })}>
      <RiridaHandshake size={16} />
      {t('Mention related workspace')}
    </DropdownMenuItem>
  )
}
