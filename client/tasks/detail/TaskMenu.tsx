import { useEffect } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { TaskActions } from '#client/tasks/actions/TaskActions.tsx'
import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import type { DetailLayout } from '#client/tasks/detail/useDetailLayout.ts'
import { preloadSlot, Slot } from '#client/ui/frame/Slot.tsx'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { TaskDetailViewMode } from '#client/ui/loaders/taskDetailLayout.ts'

/** What can be done with the task as a whole, and where it opens. */
export function TaskMenu({ layout }: { layout: DetailLayout }) {
  const t = useText()
  const { formatDate } = useDates()
  const { task, capabilities, leave } = useTaskDetail()
  useEffect(() => void preloadSlot('TaskMenu'), []) // else its items would move under the pointer
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More actions')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="max-h-(--radix-popper-available-height)">
        <DropdownMenuLabel>
          {t('Created')} {formatDate(task.created_date) || '-'}
        </DropdownMenuLabel>
        <TaskActions task={task} can={capabilities} onLeave={leave}>
          <Slot name="TaskMenu" with={{}} />
        </TaskActions>
        {!layout.isCompact && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuRadioGroup
              value={layout.mode}
              onValueChange={mode => layout.chooseMode(mode as TaskDetailViewMode)}
            >
              <DropdownMenuRadioItem value="side">{t('Side panel')}</DropdownMenuRadioItem>
              <DropdownMenuRadioItem value="popup">{t('Pop-up')}</DropdownMenuRadioItem>
              <DropdownMenuRadioItem value="full">{t('Full screen')}</DropdownMenuRadioItem>
            </DropdownMenuRadioGroup>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
