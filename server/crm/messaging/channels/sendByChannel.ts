import { ConnectionError } from '#server/connections/shared/connections.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import type { Settings } from '#server/core/settings.ts'
import { withChannel } from '#server/crm/messaging/channels/openChannel.ts'
import { NotSent, type offerSender } from '#server/crm/messaging/shared/senders.ts'

/** Hands what a colleague has written over to the service. Only what that has surely not taken can be sent again, by somebody. */
export const sendByChannel =
  (settings: Settings): Parameters<typeof offerSender>[1] =>
  async ({ workspace, conversation, message }, { change }) => {
    const { channel_id, contact, phone } = conversation
    if (!channel_id || !contact) throw new NotSent('')
    const sent = await withChannel({ change }, settings, { id: channel_id, workspace }, (channel, account) =>
      channel.send(account, { id: contact, phone }, message.body),
    ).catch((error: unknown) => {
      if (error instanceof ServiceError && error.outcome === 'WRONG') throw new NotSent(error.said, 'REJECTED')
      // Nobody was asked, or nobody was there.
      if (error instanceof ConnectionError) throw new NotSent(error.message)
      throw error
    })
    if (!sent) throw new NotSent('')
    return { external_id: sent.external_id }
  }
