import { useState } from 'react'
import { assignChatMessage } from '#client/chat/data.ts'
import { useConversationMembers } from '#client/chat/details/useConversationMembers.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { PeopleOptionList } from '#client/ui/people/PeopleOptionList.tsx'
import { toProfiles } from '#client/ui/people/personProfile.ts'
import type { Conversation } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

interface AssignMessageDialogProps {
  message: RecordOf<'ChatMessage'>
  excerpt: string
  onClose: () => void
}

/** Asks who is to see to a message. */
export default function AssignMessageDialog(props: AssignMessageDialogProps) {
  const channel = useConversations().conversations.find(({ id }) => id === props.message.channel_id)
  return channel && <Assignment channel={channel} {...props} />
}

function Assignment({ channel, message, excerpt, onClose }: AssignMessageDialogProps & { channel: Conversation }) {
  const t = useText()
  const { id: messageId } = message
  const { members } = useConversationMembers(channel)
  const [saving, setSaving] = useState<string | null>(null)
  const [problem, setProblem] = useState<unknown>()

  async function assign(assignedTo: string) {
    setSaving(assignedTo)
    setProblem(undefined)
    try {
      await assignChatMessage({ messageId, assignedTo, excerpt: excerpt.slice(0, 1024) || undefined })
      onClose()
    } catch (error) {
      setProblem(error)
      setSaving(null)
    }
  }
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{t('Assign to')}</DialogTitle>
        </DialogHeader>
        <ErrorNotice error={problem} />
        <PeopleOptionList
          autoFocus // oxlint-disable-line jsx-a11y/no-autofocus -- the dialog is there to type a name
          selectionMode="single"
          profiles={toProfiles(members)}
          selectedEmails={message.assigned_to ? [message.assigned_to] : []}
          updatingEmail={saving}
          onToggle={email => void assign(email)}
          onRequestClose={onClose}
        />
      </DialogContent>
    </Dialog>
  )
}
