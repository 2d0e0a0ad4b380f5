import { useSearchParams } from 'react-router'
import { openOwnershipTransfer } from '#client/automations/overview/openOwnershipTransfer.ts'
import { useText } from '#client/automations/process/copy.ts'
import { deleteAutomationRule, updateAutomationRule } from '#client/automations/process/data.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { PublishedProcess } from '#common/automations/process/functions.ts'

interface ProcessMenuProps {
  process: PublishedProcess
  onChanged: () => void
  onDeleted: () => void
}

/** What whoever looks after a process does with all of it. */
export function ProcessMenu({ process: { rule }, onChanged, onDeleted }: ProcessMenuProps) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const [, setSearch] = useSearchParams()
  const canManage = useWorkspaceAccess().may('automations.manage')
  const { id, is_active } = rule

  async function change(work: () => Promise<unknown>, then: () => void) {
    if (await attempt(work, { failed: t('The process could not be changed') })) then()
  }
  async function remove() {
    const isWanted = await confirm({
      title: t('Delete this process?'),
      emphasis: rule.name,
      description: t('Nobody can begin it any more, and what waits in it ends. Its forms and their answers stay.'),
      confirmLabel: t('Delete'),
      tone: 'danger',
    })
    if (isWanted) await change(() => deleteAutomationRule({ rule_id: id }), onDeleted)
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More actions')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuItem onSelect={() => setSearch({ tab: 'process', rule: id })}>{t('Run history')}</DropdownMenuItem>
        <DropdownMenuItem
          onSelect={() => void change(() => updateAutomationRule({ rule_id: id, is_active: !is_active }), onChanged)}
        >
          {is_active ? t('Pause') : t('Resume')}
        </DropdownMenuItem>
        {canManage && (
          <DropdownMenuItem onSelect={() => openOwnershipTransfer({ rule, onDone: onChanged })}>
            {t('Transfer ownership')}
          </DropdownMenuItem>
        )}
        <DropdownMenuItem tone="danger" onSelect={() => void remove()}>
          {t('Delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
