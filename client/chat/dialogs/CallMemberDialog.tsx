import { useState } from 'react'
import { startCall } from '#client/calls/shared/startCall.ts'
import { useLeavingQuestion } from '#client/calls/shared/useLeavingQuestion.ts'
import { useConversationMembers } from '#client/chat/details/useConversationMembers.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import type { Conversation } from '#common/chat/functions.ts'

/** Asks whom of a channel to call: a call that somebody begins there rings for nobody. */
export default function CallMemberDialog({ channel, onClose }: { channel: Conversation; onClose: () => void }) {
  const t = useText()
  const { id } = channel
  const label = useConversationName()(channel)
  const email = useAuth().user?.email
  const { members, isLoading } = useConversationMembers(channel)
  const mayLeave = useLeavingQuestion()
  const [called, setCalled] = useState<string>()

  async function call() {
    if (!called || !(await mayLeave(id))) return false
    void startCall({ scopeType: 'CHAT_CHANNEL', scopeId: id, label, isVideo: true, invitees: [called] })
  }
  return (
    <FormDialog
      title={t('Video call')}
      description={t('It rings for whom you choose. Everybody in {0} can join you.', label)}
      saveLabel={t('Call')}
      canSave={!!called}
      save={call}
      onClose={onClose}
    >
      <FormField label={t('Whom do you want to call?')}>
        <PeopleMultiPicker
          fitTrigger
          showSelectedNames
          selectionMode="single"
          loading={isLoading}
          members={members.filter(member => member.email !== email)}
          selectedEmails={called ? [called] : []}
          onToggle={(address, isChosen) => setCalled(isChosen ? address : undefined)}
        />
      </FormField>
    </FormDialog>
  )
}
