import type { Settings } from '#server/core/settings.ts'
import { withChannel } from '#server/crm/messaging/channels/openChannel.ts'
import { NotSent, type offerSender, readFailure } from '#server/crm/messaging/shared/senders.ts'

/** Hands what a colleague has written over to the service. Only what that has surely not taken can be sent again, by somebody. */
export const sendByChannel =
  (settings: Settings): Parameters<typeof offerSender>[1] =>
  async ({ workspace, conversation, message }, { change }) => {
    const { channel_id, contact, phone } = conversation
    if (!channel_id || !contact) throw new NotSent('DISCONNECTED')
    const sent = await withChannel({ change }, settings, { id: channel_id, workspace }, (channel, account) =>
      channel.send(account, { id: contact, phone }, message.body),
    ).catch((error: unknown) => {
      throw readFailure(error)
    })
    if (!sent) throw new NotSent('DISCONNECTED')
    return { external_id: sent.external_id }
  }
