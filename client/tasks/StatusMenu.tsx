import { useText } from '#client/tasks/copy.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'

const names = { todo: 'To Do', in_progress: 'In Progress', review: 'Review', done: 'Done' } as const

interface StatusMenuProps {
  /** As the task stores it. */
  status: string
  onChange: (status: string) => void
}

/** The status of a task, and a menu of those that it can have. */
export function StatusMenu({ status, onChange }: StatusMenuProps) {
  const t = useText()
  const label = Object.hasOwn(names, status) ? t(names[status as keyof typeof names]) : status
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <Chip className="-ms-sm">{label || t('Status')}</Chip>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup value={status} onValueChange={onChange}>
          {Object.entries(names).map(([value, name]) => (
            <DropdownMenuRadioItem key={value} value={value}>
              {t(name)}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
