import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SmsCredentials, SmsProviderId } from '#common/usage/smsPanels.ts'

type Panel = RecordOf<'SmsPanel'>

/** Connects an account at a provider, or opens one anew, once the provider lets us in. It sends nothing. */
export const connectPanel = change<
  (input: {
    id?: string
    revision?: string
    provider: SmsProviderId
    name?: string
    credentials: SmsCredentials
  }) => Panel
>({ cooldownMs: 0 })

/** What is left out stays as it is. */
export const savePanel = change<
  (
    input: { id: string; revision?: string } & Partial<
      Pick<Panel, 'name' | 'enabled' | 'allowedSenderLines' | 'owner_email' | 'team_id'>
    >,
  ) => Panel
>({ cooldownMs: 0 })

/** Asks the provider again which lines the account has, and what is left on it. */
export const verifyPanel = change<(input: { panel_id: string }) => Panel>({ cooldownMs: 0 })

export const saveReceiving = change<
  (input: {
    panel_id: string
    revision?: number
    enabled: boolean
    lines: string[]
    /** It is to receive in the name of whoever saves this. */
    runAsMe: boolean
    authToken?: string
  }) => RecordOf<'ReceivingSettings'>
>({ cooldownMs: 0 })

/** Fetches one page of what has come in, from the newest on. `nextIndex` is 0 at the end. */
export const fetchInbox = change<
  (input: { inbox_id: string; index: number }) => { imported: number; nextIndex: number }
>({ cooldownMs: 0 })

/** Puts what a customer has written to a record of theirs, with all that follows from that number. */
export const assignInbound = change<
  (input: { conversation_id: string; record_id: string }) => RecordOf<'CrmConversation'>
>({ cooldownMs: 0 })

/** Where Farapayamak describes its access for programs, if whoever runs the server has said that. */
export const readPanelHelp = read<(input: object) => { address: string | null }>()

/** Where Twilio is to call us, if this server has an address that it can call. */
export const readReceiving = read<(input: { panel_id: string }) => { callbackUrl: string | null }>()
