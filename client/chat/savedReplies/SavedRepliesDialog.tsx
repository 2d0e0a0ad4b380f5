import { useState } from 'react'
import { addToComposer } from '#client/chat/composer/composerText.ts'
import { conversationScope } from '#client/chat/conversationScope.ts'
import { useText } from '#client/chat/savedReplies/copy.ts'
import { createSavedReply, deleteSavedReply } from '#client/chat/savedReplies/data.ts'
import { useOpenConversation } from '#client/chat/shared/useOpenConversation.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { MOST_CHARACTERS } from '#common/chat/checkLength.ts'

/** What the person writes again and again: to choose one, and to save or delete others. */
export default function SavedRepliesDialog({ channelId, onClose }: { channelId: string; onClose: () => void }) {
  const t = useText()
  const { open } = useOpenConversation()
  const { records: replies, isLoading, error, reload } = useRecords('ChatSavedReply', { sort: '-created_date' })
  const [title, setTitle] = useState('')
  const [body, setBody] = useState('')

  function choose(text: string) {
    addToComposer(conversationScope(channelId), text)
    onClose()
    void open(channelId)
  }
  async function save() {
    await createSavedReply(title, body)
    setTitle('')
    setBody('')
    return false // it now stands in the list, to be chosen
  }

  return (
    <FormDialog
      title={t('Saved replies')}
      description={t('Choose one to write it in this conversation. Only you see them.')}
      saveLabel={t('Save')}
      canSave={!!body.trim()}
      save={save}
      onClose={onClose}
    >
      {!replies.length && (isLoading || error) && <UnreadRecords error={error} reload={reload} />}
      {replies.length > 0 && (
        <ul className="max-h-[240px] overflow-y-auto">
          {replies.map(reply => (
            <li key={reply.id} className="flex items-center gap-sm">
              <Button
                type="button"
                variant="ghost"
                title={reply.body}
                className="min-w-0 flex-1 justify-start"
                onClick={() => choose(reply.body)}
              >
                <bdi className="truncate">{reply.title}</bdi>
              </Button>
              <RiridaIconButton
                label={t('Delete “{0}”', reply.title)}
                onClick={() =>
                  void attempt(() => deleteSavedReply(reply.id), { failed: t('The reply was not deleted.') })
                }
              >
                <RiridaTrash size={16} />
              </RiridaIconButton>
            </li>
          ))}
        </ul>
      )}
      <FormField label={t('Title')}>
        <Input dir="auto" value={title} maxLength={200} onChange={event => setTitle(event.target.value)} />
      </FormField>
      <FormField label={t('New reply')}>
        <Textarea dir="auto" value={body} maxLength={MOST_CHARACTERS} onChange={event => setBody(event.target.value)} />
      </FormField>
    </FormDialog>
  )
}
