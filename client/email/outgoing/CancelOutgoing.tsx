/*
 * Lets the author of a queued or blocked mail cancel it, and opens the draft that the server hands
 * back. A cancel request that is still open takes the place of the buttons.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/email/outgoing/copy.ts'
import { cancelOutgoing, sendOutgoingNow } from '#client/email/outgoing/data.ts'
import { openCompose } from '#client/email/shared/openCompose.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface CancelOutgoingProps {
  email: Pick<
    RecordOf<'OutgoingEmail'>,
    'id' | 'state' | 'code' | 'delivery' | 'subject' | 'created_by' | 'connectionId' | 'takenOverBy'
  >
  onCancelled?: () => void
}

/** Takes a mail back that has not gone out, and opens what was written. What has missed its time can also go out as it is. Only its author can do that. */
export function CancelOutgoing({ email, onCancelled }: CancelOutgoingProps) {
  const t = useText()
  const { user } = useAuth()
  const { id: outgoing_id, state, code, delivery, subject, created_by, connectionId: mailboxId, takenOverBy } = email
  const request = useRequest('OUTBOX_CANCEL', outgoing_id)
  const [isLeaving, setIsLeaving] = useState(false)
  // Stands before the check of the state, because the request may already have changed it. The
  // other way round, its outcome could vanish together with the buttons.
  if (request.open) return <UnconfirmedRequest request={request.open} onDone={onCancelled} />
  // `created_by` is compared with the email of the user, not with the id.
  if ((state !== 'QUEUED' && state !== 'BLOCKED') || takenOverBy || created_by !== user?.email) return null

  const cancel = () =>
    attempt(
      async () => {
        const { draftId } = await request.send(cancelOutgoing, { outgoing_id }, subject)
        // Reached only if the request did not throw. Without a `draftId` the mail is cancelled all
        // the same, but nothing opens to write in.
        onCancelled?.()
        if (draftId) openCompose({ mailboxId, draftId })
      },
      { failed: t('The email was not cancelled') },
    )
  // Sends the mail unchanged, so there is no draft to open and `onCancelled` is not called.
  async function sendNow() {
    setIsLeaving(true)
    await attempt(() => sendOutgoingNow({ outgoing_id }), { failed: t('The email was not sent.') })
    setIsLeaving(false)
  }
  // For the label the state counts before the delivery: a BLOCKED mail with mode NOW says "Edit
  // and send again", not "Undo send".
  return (
    <span className="inline-flex gap-sm">
      {code === 'EMAIL_OUTDATED' && (
        <Button variant="outline" size="sm" busy={isLeaving} onClick={() => void sendNow()}>
          {t('Send now')}
        </Button>
      )}
      <Button variant="outline" size="sm" busy={request.isSending} onClick={() => void cancel()}>
        {state === 'BLOCKED' ? t('Edit and send again') : delivery.mode === 'NOW' ? t('Undo send') : t('Cancel')}
      </Button>
    </span>
  )
}
