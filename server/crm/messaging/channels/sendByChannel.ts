import { systemOf } from '#server/core/reach/callers.ts'
import type { Settings } from '#server/core/settings.ts'
import { withChannel } from '#server/crm/messaging/channels/openChannel.ts'
import { isNumberTakenOut } from '#server/crm/messaging/shared/hasReaderLeft.ts'
import { NotSent, type offerSender, readFailure } from '#server/crm/messaging/shared/senders.ts'

/** Hands what a colleague has written over to the service. Only what that has surely not taken can be sent again, by somebody. */
export const sendByChannel =
  (settings: Settings): Parameters<typeof offerSender>[1] =>
  async ({ workspace, conversation, message }, { change }) => {
    const { channel, channel_id, contact } = conversation
    if (!channel_id || !contact) throw new NotSent('DISCONNECTED')
    // Bale also delivers to a number, which may be another one's by now.
    const isAnothers =
      channel === 'BALE' && (await change(c => isNumberTakenOut(conversation, c.as(systemOf(workspace)))))
    const phone = isAnothers ? null : conversation.phone
    const sent = await withChannel({ change }, settings, { id: channel_id, workspace }, (service, account) =>
      service.send(account, { id: contact, phone }, message.body),
    ).catch((error: unknown) => {
      throw readFailure(error)
    })
    if (!sent) throw new NotSent('DISCONNECTED')
    return { external_id: sent.external_id }
  }
