import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Configured } from '#common/crm/configuration/definitions.ts'
import type { GatewayLimits } from '#common/crm/messaging/channels/gatewayLimits.ts'
import type { ChannelKind, ChannelOptions } from '#common/crm/messaging/channels/records.ts'

/** What opens an account at a service. What is left empty stays as it is. */
export interface ChannelCredentials {
  /** Of a bot, or the access token of WhatsApp. */
  token?: string
  /** With which WhatsApp signs what it tells us, and the word by which it knows our address. */
  appSecret?: string
  verifyToken?: string
  /** Pays for what Bale delivers to telephone numbers. */
  apiKey?: string
}

type Saved = Omit<Configured, 'publish'> &
  Pick<RecordOf<'CrmChannel'>, 'queue_id' | 'owner_email' | 'team_id' | 'locale' | 'enabled'>

export interface SavedChannel extends Saved {
  channel: ChannelKind
  account_id: string
  options: ChannelOptions
  visibility_days: number
  credentials?: ChannelCredentials
}
export interface SavedGateway extends Saved {
  origin: string
  outward_label: string
  limits: GatewayLimits
}

/** Connects an account at a service, once that has let us in. */
export const saveChannel = change<(input: SavedChannel) => RecordOf<'CrmChannel'>>({ cooldownMs: 0 })
/** Lets visitors of a website write to us. */
export const saveGateway = change<(input: SavedGateway) => RecordOf<'CrmChannel'>>({ cooldownMs: 0 })

/** Fetches a file of a message from the service where it lies, and answers where we keep it from then on. */
export const fetchMessageFile = change<(input: { message_id: string; file_id: string }) => { file_url: string }>({
  cooldownMs: 0,
})
