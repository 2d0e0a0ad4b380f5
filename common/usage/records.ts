import type { ConnectionState } from '#common/connections/connectionState.ts'
import type { SelectedContacts } from '#common/usage/serviceContacts.ts'
import type { SmsProviderId } from '#common/usage/smsPanels.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** Whom the owner has chosen to hear of the service. A workspace has one of these, or none yet. */
    ServiceContacts: { selected: SelectedContacts }
    /** An account at a provider of text messages that belongs to a workspace. What opens it, no answer holds. */
    SmsPanel: ConnectionState & {
      provider: SmsProviderId
      name: string
      /** By which the provider knows it. */
      accountName: string
      /** Whether colleagues write to customers by it. */
      enabled: boolean
      /** The numbers that the account has, and those of them from which the workspace may write. */
      senderLines: string[]
      allowedSenderLines: string[]
      /** When the provider has let us in last, with what it said then. */
      verifiedAt: string | null
      balance: { amount: string; unit: string; checkedAt: string } | null
      /** From here the workspace sends its notices, if not through the platform. */
      noticeLine: string | null
      /** They sort what comes in. */
      owner_email: string
      team_id: string | null
    }
  }
}
