import type { IncomingMessage } from 'node:http'
import type { ChannelCredentials } from '#common/crm/messaging/channels/functions.ts'
import type { ChannelOptions } from '#common/crm/messaging/channels/records.ts'
import type { Posted } from '#server/core/feature.ts'

/** An account at a service, with what opens it. */
export interface ChannelAccount {
  account_id: string
  options: ChannelOptions
  key: ChannelCredentials
}

/** Somebody has written. */
export interface Arrival {
  external_id: string
  from: { id: string; name?: string; phone?: string }
  body: string
  files: { id: string; name: string; type?: string; size?: number }[]
  at?: string
}

/** What has become of a message that we have sent. */
export interface Receipt {
  external_id: string
  state: 'ACCEPTED' | 'DELIVERED' | 'UNDELIVERABLE'
  problem?: string
}

export interface News {
  arrivals: Arrival[]
  receipts: Receipt[]
}

export interface FetchedFile {
  type: string
  /** How long it is, if the service says so. */
  size?: number
  body: IncomingMessage
}

/**
 * A service through which customers write. What goes wrong is a `ServiceError`: that says whether the service may have done it all the
 * same. Nobody asks one in a transaction.
 */
export interface Channel {
  /** Whether the account lets us in, and is the one that somebody means. */
  check: (account: ChannelAccount) => Promise<void>
  /** Waits for some seconds until something comes in after what `since` names. Missing where the service calls us. */
  receive?: (account: ChannelAccount, since: string, signal: AbortSignal) => Promise<News & { since: string }>
  /** Reads what the service tells us when it calls. Answers nothing if it has not signed that. */
  hear?: (account: ChannelAccount, posted: Posted) => News | undefined
  /** Answers under which id the service knows the message. `phone`: the person's number, if they have said it. */
  send: (
    account: ChannelAccount,
    to: { id: string; phone?: string | null },
    text: string,
  ) => Promise<{ external_id: string }>
  fetchFile: (account: ChannelAccount, id: string) => Promise<FetchedFile>
}
