import { openQueueEditor } from '#client/crm/configuration/shared/openConfiguration.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { useQueues } from '#client/crm/records/shared/useQueues.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** Leads to the queue of which somebody wants to say how soon its customers get a reply. */
export function ReplyPolicyMenu() {
  const t = useText()
  const { queues } = useQueues()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Reply and internal handoff policy')}>
          <RiridaSettings size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {queues.map(queue => (
          <DropdownMenuItem key={queue.id} onSelect={() => openQueueEditor({ queue })}>
            <bdi className="truncate">{queue.name}</bdi>
          </DropdownMenuItem>
        ))}
        <DropdownMenuItem onSelect={() => openQueueEditor()}>
          <RiridaPlus />
          {t('Add support queue')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
