import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { DEFAULT_TASK_STATUSES } from '#common/tasks/statusWorkflow.ts'

interface StatusMenuProps {
  task: RecordOf<'Task'>
  onChange: (status: string) => void
}

/** The status of a task, and for those who may change it a menu of all that it can have. */
export function StatusMenu({ task, onChange }: StatusMenuProps) {
  const t = useText()
  const { canEditTasks } = useWorkspaceAccess()
  const status = findStatusOption(DEFAULT_TASK_STATUSES, task) ?? { value: task.status }
  if (!canEditTasks) return status.value ? <StatusName status={status} /> : null
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <Chip className="-ms-sm">{status.value ? <StatusName status={status} /> : t('Status')}</Chip>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup value={status.value ?? ''} onValueChange={onChange}>
          {DEFAULT_TASK_STATUSES.map(option => (
            <DropdownMenuRadioItem key={option.value} value={option.value}>
              <StatusName status={option} />
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function StatusName({ status }: { status: StatusRecord }) {
  const { language } = useLanguage()
  return (
    <span className="flex items-center gap-sm">
      <StatusProgressCircle status={status} aria-hidden />
      {localizedStatusLabel(status, language)}
    </span>
  )
}
