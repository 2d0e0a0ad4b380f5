import { canonicalAppUrl } from '#client/core/navigation/signInTransfer.ts'
import { taskAccess } from '#client/core/services/taskAccess.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { Slot } from '#client/shell/shared/Slot.tsx'
import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import type { DetailLayout } from '#client/tasks/detail/useDetailLayout.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { TaskDetailViewMode } from '#client/ui/loaders/taskDetailLayout.ts'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

/** What can be done with the task as a whole, and where it opens. */
export function TaskMenu({ layout }: { layout: DetailLayout }) {
  const t = useText()
  const { formatDate } = useDates()
  const { task } = useTaskDetail()

  async function findLink() {
    const { share_path, path } = await taskAccess.getPermalink(task.id)
    return canonicalAppUrl('tasks', share_path || path)
  }
  const copyLink = () =>
    attempt(
      async () => {
        await writeClipboardText(findLink())
        toast({ title: t('Task link copied') })
      },
      { failed: t('The task link was not copied.') },
    )

  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More actions')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuLabel>
          {t('Created')} {formatDate(task.created_date) || '-'}
        </DropdownMenuLabel>
        <DropdownMenuItem onSelect={copyLink}>
          <RiridaLink size={16} />
          {t('Copy task link')}
        </DropdownMenuItem>
        <Slot name="TaskMenu" with={{}} />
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
