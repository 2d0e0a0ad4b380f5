import { change, read } from '#common/core/functions.ts'
import type { SupportCategoryDefinition } from '#common/support/categories.ts'
import type { SupportFile } from '#common/support/records.ts'
import type { SupportServiceUpdate, SupportTicket, SupportTicketRow } from '#common/support/tickets.ts'

/** What the help desk offers to somebody in a workspace: their own cases, and what new ones can be about. */
export interface SupportDeskAnswer {
  /** False on a server without staff: nobody would answer. */
  isOpen: boolean
  cases: SupportTicketRow[]
  categories: SupportCategoryDefinition[]
}
export const readSupportDesk = read<(input: { workspace_id: string }) => SupportDeskAnswer>({ staleIfError: false })

/** What is wrong with the service now, or was until a day ago. */
export const readServiceUpdates = read<(input: object) => SupportServiceUpdate[]>({ staleIfError: false })

export interface NewSupportCase {
  workspace_id: string
  title: string
  description: string
  category: string
  attachments?: SupportFile[]
}
export const openSupportCase = change<(input: NewSupportCase) => { id: string }>({ cooldownMs: 0 })

export const readSupportCase = read<(input: { case_id: string; before?: string }) => SupportTicket>({
  staleIfError: false,
})

export interface NewSupportMessage {
  case_id: string
  body: string
  /** For staff alone. */
  internal?: boolean
  /** The case waits for the customer from now on. */
  requests_reply?: boolean
  /** Under the name of the team instead of one's own. */
  as_team?: boolean
  attachments?: SupportFile[]
}
export const writeSupportMessage = change<(input: NewSupportMessage) => { id: string }>({ cooldownMs: 0 })

/** The customer lets staff into their workspace, or not, and takes that back at any time. */
export const decideSupportAccess = change<(input: { grant_id: string; approved: boolean }) => { id: string }>()
export const revokeSupportAccess = change<(input: { grant_id: string }) => { id: string }>()
