import { usePreference } from '#client/core/device/usePreference.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { RiridaListFilter } from '#client/ui/icons/RiridaListFilter.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

const kinds = ['all', 'comments', 'changes', 'status', 'people', 'dates', 'attachments', 'updates'] as const
export type ShownActivity = (typeof kinds)[number]

const readShown = (stored: unknown) => kinds.find(kind => kind === stored) ?? 'all'

/** What somebody wants to see of the activity of tasks, on this device. */
export const useShownActivity = () => usePreference('ririda:task-activity-shown', readShown)

export function ActivityFilter() {
  const t = useText()
  const { target, goTo } = useTaskDetail()
  const [shown, change] = useShownActivity()
  function choose(next: string) {
    change(() => next as ShownActivity)
    // Whoever came for one comment sees all around it, until they want something else.
    if (target.commentId) goTo({})
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Filter activity')} aria-pressed={shown !== 'all'}>
          <RiridaListFilter size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuRadioGroup value={shown} onValueChange={choose}>
          <DropdownMenuRadioItem value="all">{t('Comments and changes')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="comments">{t('Comments only')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="changes">{t('Changes only')}</DropdownMenuRadioItem>
          <DropdownMenuSeparator />
          <DropdownMenuRadioItem value="status">{t('Status')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="people">{t('People')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="dates">{t('Dates')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="attachments">{t('Files')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="updates">{t('Other changes')}</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
