import type { SmsCredentials, SmsProviderId } from '#common/usage/smsPanels.ts'
import type { Arrival, MessageService } from '#server/core/outside/messageService.ts'
import { openFarapayamak } from '#server/core/outside/openFarapayamak.ts'
import { openTwilio } from '#server/core/outside/openTwilio.ts'
import type { Settings } from '#server/core/settings.ts'

/** What opens an account at a provider of text messages. `authToken`: with it Twilio signs what it tells us. */
export type SmsKey = SmsCredentials & { authToken?: string }

/** An account at a provider, as we use it. */
export interface SmsAccess {
  key: SmsKey
  /** The number from which it sends, or whose inbox is read. */
  line?: string
  /** Where the provider calls us, if it does. */
  address?: string
}

/** What a provider says of an account. */
export interface KnownAccount {
  /** The numbers from which it may send. */
  lines: string[]
  balance: { amount: string; unit: string } | null
}

export interface SmsProvider extends MessageService<SmsAccess, KnownAccount> {
  lookUp: NonNullable<MessageService<SmsAccess>['lookUp']>
  /** What has come in, the newest first. `page` is '' at first, and then the `next` of the one before, until that is '' too. */
  readInbox: (account: SmsAccess, page: string) => Promise<{ arrivals: Arrival[]; next: string }>
}

const providers = { FARAPAYAMAK: openFarapayamak, TWILIO: openTwilio }

export const openSmsProvider = (settings: Pick<Settings, 'CHANNEL_SERVICES'>, id: SmsProviderId): SmsProvider =>
  providers[id](settings)
