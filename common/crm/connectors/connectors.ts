import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type { ReceiveState } from '#common/email/records.ts'

/** By what a workspace reaches others from the CRM. */
export type ConnectorKind = 'ACCOUNTING' | 'SMS' | 'MAIL'

/** What the caller has started, by how it stands. */
export interface Backlog {
  states: { state: string; count: number }[]
  oldestQueuedAt?: string
}

export interface Connector {
  kind: ConnectorKind
  id: string
  name: string
  /** It lets us in, and is switched on. */
  disconnected: boolean
  connectionChecked: boolean
  /** Of accounts for text messages: it sends. Of Odoo: drafts are made there. */
  enabled?: boolean
  allowedSenderCount?: number
  senderVerified?: boolean
  /** Null if nobody knows. */
  receiveEnabled?: boolean | null
  receiveState?: ReceiveState
  /** Why it is paused, or has to wait. */
  receiveCode?: EmailErrorCode | null
  lastCompletedAt?: string | null
  queue: Backlog
  phonebook?: Backlog
  canPause: boolean
  canConfigure: boolean
  canReceiveConfigure: boolean
  /** The latest ten that the caller has started. */
  originals: {
    id: string
    state: string
    createdAt: string
    /** Of what has no page of its own: that of its record or customer, if the caller reads it. */
    place?: { section: string; record?: string; customer?: string }
  }[]
}
