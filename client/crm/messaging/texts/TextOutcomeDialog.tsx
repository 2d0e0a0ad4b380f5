import { useRecord } from '#client/core/data/useRecord.ts'
import { CampaignOutcomeReviewForm } from '#client/crm/messaging/campaigns/CampaignOutcomeReviewForm.tsx'
import { reviewTextOutcome } from '#client/crm/messaging/texts/data.ts'
import type { RecordOf } from '#common/core/records.ts'

interface TextOutcomeDialogProps {
  message: RecordOf<'CrmMessage'>
  onClose: () => void
}

/** Asks what the provider shows of a text of which nobody knows whether it has left. */
export default function TextOutcomeDialog({ message: opened, onClose }: TextOutcomeDialogProps) {
  const { id: message_id } = opened
  const message = useRecord('CrmMessage', message_id).record ?? opened
  const { record: conversation } = useRecord('CrmConversation', message.conversation_id)
  const way = message.from ?? conversation
  const { record: panel } = useRecord('SmsPanel', way?.channel_id ?? undefined)
  const { state, body, record_revision, left_at, problem = null, checked_at = null, reviews = [] } = message
  return (
    <CampaignOutcomeReviewForm
      message={{
        channel: 'SMS',
        state,
        body,
        problem,
        reviews,
        updatedAt: record_revision,
        leftAt: left_at,
        senderLine: way?.line ?? null,
        destination: conversation?.contact ?? null,
        panel: panel ?? null,
        checkedAt: checked_at,
        conflict: reviews.length ? { outcome: state, external: message.external_id?.split(' ')[1] ?? null } : null,
        canReconcile: true,
        canCheckReceipt: false,
      }}
      isSpoken={!!message.is_spoken}
      subject={message_id}
      send={(request, typed) =>
        request.send(reviewTextOutcome, { message_id, ...typed }, conversation?.label || undefined)
      }
      onClose={onClose}
    />
  )
}
