import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/spaces/actions/copy.ts'
import { getTaskListNotificationPreference, saveTaskListNotificationPreference } from '#client/spaces/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import {
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSub,
  DropdownMenuSubTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { SidebarActionSubMenu } from '#client/ui/sidebar/SidebarActionMenu.tsx'
import type { Records } from '#common/core/records.ts'

type Mode = Records['ListNotificationPreference']['mode']

/** The part of a list's menu in which people say of which of its tasks they want to hear. */
export function ListNotificationPreferenceMenu({ listId }: { listId: string }) {
  const t = useText()
  const { answer, error, reload, show } = useAnswer(() => getTaskListNotificationPreference({ listId, __fresh: true }))
  const [isSaving, setIsSaving] = useState(false)

  async function choose(mode: Mode) {
    if (isSaving || mode === answer?.mode) return
    setIsSaving(true)
    await attempt(async () => show({ answer: await saveTaskListNotificationPreference({ listId, mode }) }), {
      done: t('Notification preference saved.'),
      failed: t('Could not save notification preference'),
    })
    setIsSaving(false)
  }

  function retry(event: Event) {
    event.preventDefault() // the menu stays open, and keeps the focus when this entry goes
    const { currentTarget } = event
    if (currentTarget instanceof Element)
      currentTarget.closest<HTMLElement>('[role=menu]')?.focus({ preventScroll: true })
    reload()
  }

  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>
        <RiridaNotifications size={16} />
        {t('Following')}
      </DropdownMenuSubTrigger>
      <SidebarActionSubMenu>
        {answer ? (
          <DropdownMenuRadioGroup value={answer.mode} onValueChange={mode => void choose(mode as Mode)}>
            <DropdownMenuRadioItem value="involved" disabled={isSaving}>
              {t('Tasks I’m involved in')}
            </DropdownMenuRadioItem>
            <DropdownMenuRadioItem value="added" disabled={isSaving}>
              {t('Tasks added')}
            </DropdownMenuRadioItem>
          </DropdownMenuRadioGroup>
        ) : error ? (
          <DropdownMenuItem onSelect={retry}>{t('Could not load notification preference. Retry')}</DropdownMenuItem>
        ) : (
          <DropdownMenuItem disabled>{t('Loading…')}</DropdownMenuItem>
        )}
      </SidebarActionSubMenu>
    </DropdownMenuSub>
  )
}
