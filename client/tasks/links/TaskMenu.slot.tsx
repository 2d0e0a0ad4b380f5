import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { openLinkPicker } from '#client/tasks/links/linkPicking.ts'
import { RiridaHourglass } from '#client/ui/icons/RiridaHourglass.ts'
import { DropdownMenuItem } from '#client/ui/kit/DropdownMenu.tsx'

export default function LinkTaskItem() {
  const t = useText()
  const { task, capabilities, showTab } = useTaskDetail()
  return (
    capabilities.canEdit && (
      <DropdownMenuItem onSelect={() => openLinkPicker({ task, onLink: () => showTab('action') })}>
        <RiridaHourglass size={16} />
        {t('Link a task')}
      </DropdownMenuItem>
    )
  )
}
