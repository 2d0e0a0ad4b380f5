import type { IncomingMessage } from 'node:http'
import type { ChannelCredentials } from '#common/crm/messaging/channels/functions.ts'
import type { ChannelOptions } from '#common/crm/messaging/channels/records.ts'
import type { MessageService, News } from '#server/core/outside/messageService.ts'

/** An account at a service, with what opens it. */
export interface ChannelAccount {
  account_id: string
  options: ChannelOptions
  key: ChannelCredentials
}

export interface FetchedFile {
  type: string
  /** How long it is, if the service says so. */
  size?: number
  body: IncomingMessage
}

/** Whom a message is for, and their number, if they have said it. */
interface Addressee {
  id: string
  phone?: string | null
}

/** A service through which customers write. */
export interface Channel extends MessageService<ChannelAccount, void, Addressee> {
  /** Waits for some seconds until something comes in after what `since` names. Missing where the service calls us. */
  receive?: (account: ChannelAccount, since: string, signal: AbortSignal) => Promise<News & { since: string }>
  fetchFile: (account: ChannelAccount, id: string) => Promise<FetchedFile>
}
