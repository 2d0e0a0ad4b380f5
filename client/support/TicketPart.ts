import type { Run } from '#client/support/useRunner.ts'
import type { SupportTicket } from '#common/support/tickets.ts'

/** What each part of an open case gets. */
export interface TicketPart {
  ticket: SupportTicket
  /** Does something to the case, and reads it again. */
  run: Run
  busy: boolean
}
