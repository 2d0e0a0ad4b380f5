import { type MentionField, typeInto } from '#client/chat/shared/composer/mentionField.ts'
import { readDraft } from '#client/core/device/drafts.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { useTaskFromActivity } from '#client/tasks/activity/useTaskFromActivity.ts'
import { RiridaTasks } from '#client/ui/icons/RiridaTasks.ts'
import { DropdownMenuItem, DropdownMenuSeparator } from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** Makes a task of the comment that somebody is writing. In an empty one they name a task that there is. */
export function TaskFromDraft({ scope }: { scope: string }) {
  const t = useText()
  const makeTask = useTaskFromActivity()
  return (
    <RiridaIconButton
      label={t('New task from this')}
      onClick={({ currentTarget }) => {
        const text = readDraft(scope).trim()
        if (text) return makeTask({ text })
        const field = currentTarget.form!.querySelector<MentionField>('.chat-composer-rich-input')!
        field.focus()
        typeInto(field, '@@')
      }}
    >
      <RiridaTasks size={16} />
    </RiridaIconButton>
  )
}

/** The same in a menu. */
export function TaskFromDraftItem({ scope }: { scope: string }) {
  const t = useText()
  const makeTask = useTaskFromActivity()
  const text = readDraft(scope).trim()
  if (!text) return null
  return (
    <>
      <DropdownMenuSeparator />
      <DropdownMenuItem onSelect={() => makeTask({ text })}>
        <RiridaTasks size={16} />
        {t('New task from this')}
      </DropdownMenuItem>
    </>
  )
}
