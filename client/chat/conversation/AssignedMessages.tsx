import { KeptMessages, type KeptMessagesProps } from '#client/chat/conversation/KeptMessages.tsx'
import { useText } from '#client/chat/lateCopy.ts'
import { setAssignedMessageStatus } from '#client/chat/shared/message/assignments.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaCheckSquare } from '#client/ui/icons/RiridaCheckSquare.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** Messages to which somebody is still to see. */
export function AssignedMessages(props: KeptMessagesProps) {
  const t = useText()
  return (
    <KeptMessages
      {...props}
      label={t('Assigned messages')}
      icon={<RiridaCheckSquare size={16} />}
      query={{ assigned_status: 'open' }}
      sort="-created_date"
      excerptOf={({ assigned_excerpt }) => assigned_excerpt}
      note={({ assigned_to }) => t('Assigned to {0}', props.people(assigned_to ?? '').name || (assigned_to ?? ''))}
      tool={({ id }) => (
        <RiridaIconButton label={t('Mark resolved')} onClick={() => void setAssignedMessageStatus(id, 'resolved')}>
          <RiridaCheck size={16} />
        </RiridaIconButton>
      )}
    />
  )
}
