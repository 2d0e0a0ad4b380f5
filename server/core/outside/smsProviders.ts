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

/** A phone book of an account, as the provider names it. */
export interface PhonebookPlace {
  serviceSid: string
  mapSid: string
}

export interface PhonebookEntry {
  /** Another one after each change. */
  revision: string
  /** A name and a number, beside whatever others keep there. */
  data: Record<string, unknown>
}

interface Phonebooks {
  /** What a phone book is called. It refuses as "WRONG" if there is none. */
  find: (account: SmsAccess, place: PhonebookPlace) => Promise<{ name: string }>
  readEntry: (account: SmsAccess, place: PhonebookPlace, key: string) => Promise<PhonebookEntry | undefined>
  /** Some of all that stand there. `page` is '' at first, and then the `next` of the ones before, until that is '' too. */
  listEntries: (
    account: SmsAccess,
    place: PhonebookPlace,
    page: string,
  ) => Promise<{ entries: (PhonebookEntry & { key: string })[]; next: string }>
  /** Answers false, and changes nothing, if the entry is not the one `before` any more: missing for one that is new. */
  writeEntry: (
    account: SmsAccess,
    place: PhonebookPlace,
    key: string,
    said: { name: string; phone: string },
    before?: PhonebookEntry,
  ) => Promise<boolean>
  removeEntry: (account: SmsAccess, place: PhonebookPlace, key: string) => Promise<void>
}

export interface SmsProvider extends MessageService<SmsAccess, KnownAccount> {
  lookUp: NonNullable<MessageService<SmsAccess>['lookUp']>
  /** Sends a text that the provider has approved under this id, with what stands in its gaps. */
  sendPattern?: (
    account: SmsAccess,
    to: string,
    pattern: { id: string; values: readonly string[] },
  ) => Promise<{ external_id: string }>
  /** Calls a number and reads a text aloud, which also arrives there as a text message. See `voice` of `SMS_PROVIDERS`. */
  speak?: (account: SmsAccess, to: string, text: string) => Promise<{ external_id: string }>
  /** What has come in, the newest first. `page` is '' at first, and then the `next` of the one before, until that is '' too. */
  readInbox: (account: SmsAccess, page: string) => Promise<{ arrivals: Arrival[]; next: string }>
  /** Where the provider has phone books that we can write: see `phonebooks` of `SMS_PROVIDERS`. */
  phonebooks?: Phonebooks
}

const providers = { FARAPAYAMAK: openFarapayamak, TWILIO: openTwilio }

export const openSmsProvider = (settings: Pick<Settings, 'CHANNEL_SERVICES'>, id: SmsProviderId): SmsProvider =>
  providers[id](settings)
