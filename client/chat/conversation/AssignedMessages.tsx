import { KeptMessages, type KeptMessagesProps } from '#client/chat/conversation/KeptMessages.tsx'
import { useText } from '#client/chat/lateCopy.ts'
import { setAssignedMessageStatus } from '#client/chat/message/assignments.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaCheckSquare } from '#client/ui/icons/RiridaCheckSquare.ts'
import { RiridaUndo } from '#client/ui/icons/RiridaUndo.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'

const isDone = ({ assigned_status }: RecordOf<'ChatMessage'>) => assigned_status === 'resolved'

/** Messages to which somebody is to see, and those to which they have. */
export function AssignedMessages(props: KeptMessagesProps) {
  const t = useText()
  return (
    <KeptMessages
      {...props}
      label={t('Assigned messages')}
      icon={<RiridaCheckSquare size={16} />}
      query={{ assigned_status: 'open' }}
      doneQuery={{ assigned_status: 'resolved' }}
      sort="-created_date"
      excerptOf={({ assigned_excerpt }) => assigned_excerpt}
      note={message => {
        const who = t('Assigned to {0}', props.people(message.assigned_to ?? '').name || (message.assigned_to ?? ''))
        return isDone(message) ? `${who} · ${t('Resolved')}` : who
      }}
      tool={message => {
        const [label, Icon, next] = isDone(message)
          ? ([t('Reopen'), RiridaUndo, 'open'] as const)
          : ([t('Mark resolved'), RiridaCheck, 'resolved'] as const)
        return (
          <RiridaIconButton label={label} onClick={() => void setAssignedMessageStatus(message.id, next)}>
            <Icon size={16} />
          </RiridaIconButton>
        )
      }}
    />
  )
}
