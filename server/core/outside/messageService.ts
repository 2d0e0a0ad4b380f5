import type { Posted } from '#server/core/feature.ts'

/** Somebody has written. */
export interface Arrival {
  external_id: string
  from: { id: string; name?: string; phone?: string }
  /** The number of ours to which they wrote, where an account has several. */
  line?: string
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

/**
 * A service through which people write to each other. What goes wrong is a `ServiceError`: that says whether the service may have done it
 * all the same. Nobody asks one in a transaction.
 */
export interface MessageService<Account, Known = void, Addressee = string> {
  /** Whether the account lets us in, and is the one that somebody means. It sends nothing. */
  check: (account: Account) => Promise<Known>
  /** Reads what the service tells us when it calls. Answers nothing if it has not signed that. */
  hear?: (account: Account, posted: Posted) => News | undefined
  /** Answers under which id the service knows the message. */
  send: (account: Account, to: Addressee, text: string) => Promise<{ external_id: string }>
  /** Asks what has become of a message. Nothing if the service does not know yet. */
  lookUp?: (account: Account, external_id: string) => Promise<Receipt | undefined>
}
