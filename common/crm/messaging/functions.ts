import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ShareHours } from '#common/crm/messaging/lifetimes.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import type { RecordStatus } from '#common/crm/records/recordLabels.ts'

// What colleagues do.

export interface PortalAccount {
  id: string
  label: string
  /** Missing for those who may not see how to reach customers. */
  email?: string
}
/** With whom a ticket can be shared: the accounts that have joined for its customer. */
export const listPortalAccounts = read<(input: { record_id: string }) => PortalAccount[]>({ staleIfError: false })

export interface CaseSharing {
  record_id: string
  principal_id: string
  label: string
  can_reply: boolean
  hours: ShareHours
}
export const sharePortalCase = change<(input: CaseSharing) => RecordOf<'CrmConversation'>>()
export const revokePortalCase = change<(input: { conversation_id: string }) => RecordOf<'CrmConversation'>>()
export const answerPortalCase = change<
  (input: { conversation_id: string; body: string; asks_reply?: boolean }) => RecordOf<'CrmMessage'>
>({ cooldownMs: 0 })

export interface IntakeChoice {
  customer_id: string
  queue_id?: string | null
  owner_email: string
  enabled: boolean
  referrals?: boolean
  revision?: string
}
export const savePortalIntake = change<(input: IntakeChoice) => RecordOf<'PortalIntakePolicy'>>({ cooldownMs: 0 })

// What customers do on their page.

export interface PortalCase {
  id: string
  label: string
  status: RecordStatus
  can_reply: boolean
  /** What was written last, if anything was. */
  last?: PortalMessage
}
export interface PortalMessage {
  id: string
  authorship: 'STAFF' | 'CUSTOMER'
  body: string
  created_date: string
}
const ofPage = { isAccountWide: true, staleIfError: false } as const

export const listPortalCases = read<(input: PortalPlace) => { cases: PortalCase[]; can_create: boolean }>(ofPage)
/** The latest messages, or those before one of them: the oldest of these stands first. */
export const readPortalCase =
  read<
    (
      input: PortalPlace & { case_id: string; before?: string },
    ) => PortalCase & { can_create: boolean; messages: PortalMessage[]; has_more: boolean }
  >(ofPage)
export const replyToPortalCase = change<(input: PortalPlace & { case_id: string; body: string }) => { id: string }>({
  cooldownMs: 0,
})
export const openPortalCase = change<(input: PortalPlace & { title: string; body: string }) => { id: string }>({
  cooldownMs: 0,
})
