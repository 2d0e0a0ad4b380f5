import { useText } from '#client/chat/copy.ts'
import { setAssignedMessageStatus } from '#client/chat/message/assignments.ts'
import { useStream } from '#client/chat/message/StreamContext.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface AssignmentLineProps {
  message: RecordOf<'ChatMessage'>
  people: ReturnType<typeof usePeople>
}

/** Says who is to see to a message, and lets everybody tick it off. */
export function AssignmentLine({ message: { id, assigned_to, assigned_status }, people }: AssignmentLineProps) {
  const t = useText()
  const { mayChange } = useStream()
  if (!assigned_to) return null
  return (
    <div className="chat-assignment" dir="auto">
      <Checkbox
        checked={assigned_status === 'resolved'}
        disabled={!mayChange}
        onCheckedChange={isDone => void setAssignedMessageStatus(id, isDone ? 'resolved' : 'open')}
      >
        {t('Assigned to {0}', people(assigned_to).name || assigned_to)}
      </Checkbox>
    </div>
  )
}
