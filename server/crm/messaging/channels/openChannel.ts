import type { RecordOf } from '#common/core/records.ts'
import type { ChannelCredentials } from '#common/crm/messaging/channels/functions.ts'
import type { ChannelKind } from '#common/crm/messaging/channels/records.ts'
import { ConnectionError, type ConnectionRules, withConnection } from '#server/connections/shared/connections.ts'
import type { Changing } from '#server/core/feature.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import type { Settings } from '#server/core/settings.ts'
import { findCaretakers } from '#server/crm/foundation/shared/access/findCaretakers.ts'
import { textIn } from '#server/crm/messaging/channels/copy.ts'
import { openBots } from '#server/crm/messaging/channels/openBots.ts'
import { openWhatsApp } from '#server/crm/messaging/channels/openWhatsApp.ts'
import type { Channel, ChannelAccount } from '#server/crm/messaging/channels/port.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

type Connection = RecordOf<'CrmChannel'>

export const openChannel = (settings: Settings, kind: ChannelKind) =>
  kind === 'WHATSAPP' ? openWhatsApp(settings) : openBots(settings, kind)

interface Stores {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}

/**
 * Does something at a service with one of the accounts of a workspace. If that does not let us in any more, its owner and whoever can
 * open it again hear of it once. Answers nothing if the account has been taken away, or switched off.
 */
export async function withChannel<Result>(
  { change }: Stores,
  settings: Settings,
  { id, workspace }: { id: string; workspace: string },
  work: (channel: Channel, account: ChannelAccount, connection: Connection) => Promise<Result>,
) {
  const rules: ConnectionRules<'CrmChannel'> = {
    kind: 'CrmChannel',
    closed: async (connection, _, c) => ({
      to: await findCaretakers(c.as(systemOf(workspace)), connection),
      type: 'CRM_CHANNEL_CLOSED',
      title: inEachLanguage(language => textIn(language)('“{0}” does not let us in any more', connection.name)),
      message: inEachLanguage(language => textIn(language)('No messages come in until somebody enters what opens it.')),
      url: `/CRM?section=${connection.channel.toLowerCase()}`,
    }),
  }
  return withConnection<'CrmChannel', ChannelCredentials, Result | undefined>(
    { change },
    settings,
    rules,
    { id, workspace },
    async (connection, key) => {
      const { channel, account_id = '', options = {}, enabled, archived } = connection
      if (channel === 'WEBSITE' || !enabled || archived) return
      try {
        return await work(
          openChannel(settings, channel),
          { account_id, options, key: key as ChannelCredentials },
          connection,
        )
      } catch (error) {
        if (!(error instanceof ServiceError)) throw error
        if (error.outcome === 'REFUSED') throw new ConnectionError('REFUSED', error)
        if (error.outcome === 'UNREACHED') throw new ConnectionError('UNAVAILABLE', error)
        throw error
      }
    },
  )
}
