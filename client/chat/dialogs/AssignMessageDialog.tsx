import { useState } from 'react'
import { useText } from '#client/chat/copy.ts'
import { assignChatMessage } from '#client/chat/data.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PeopleOptionList } from '#client/ui/people/PeopleOptionList.tsx'
import { toProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

interface AssignMessageDialogProps {
  message: RecordOf<'ChatMessage'>
  excerpt: string
  onClose: () => void
}

/** Asks who is to see to a message. */
export default function AssignMessageDialog({ message, excerpt, onClose }: AssignMessageDialogProps) {
  const t = useText()
  const { id: messageId, channel_id, workspace_id } = message
  const { members } = useMemberDirectory(workspace_id ?? undefined)
  const channel = useConversations().conversations.find(({ id }) => id === channel_id)
  const isOpen = channel?.type !== 'DM' && !channel?.is_private && !channel?.access_team_ids?.length
  const named = channel?.member_emails ?? []
  const people =
    isOpen || channel?.access_team_ids?.length ? members : members.filter(({ email }) => named.includes(email))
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
        {!!problem && <Notice tone="danger">{localizeUiError(problem)}</Notice>}
        <PeopleOptionList
          autoFocus // oxlint-disable-line jsx-a11y/no-autofocus -- the dialog is there to type a name
          selectionMode="single"
          profiles={toProfiles(people)}
          selectedEmails={message.assigned_to ? [message.assigned_to] : []}
          updatingEmail={saving}
          onToggle={email => void assign(email)}
          onRequestClose={onClose}
        />
      </DialogContent>
    </Dialog>
  )
}
