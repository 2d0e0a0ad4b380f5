import type { ConnectionState } from '#common/connections/connectionState.ts'

/** The providers of text messages at which there can be accounts, what each asks for, and what it can do. */
export const SMS_PROVIDERS = {
  FARAPAYAMAK: {
    name: 'Farapayamak',
    /** The first of these names the account, and the last is the secret. */
    fields: ['username', 'apiKey'],
    /** We ask it what has come in; or else it tells us. */
    inboundPolling: true,
  },
  TWILIO: { name: 'Twilio', fields: ['accountSid', 'apiKeySid', 'apiKeySecret'], inboundPolling: false },
} as const
export type SmsProviderId = keyof typeof SMS_PROVIDERS
export const SMS_PROVIDER_IDS = Object.keys(SMS_PROVIDERS) as SmsProviderId[]

/** What opens an account: of each provider only some of these. What is left out stays as it is. */
export type SmsCredentials = Partial<
  Record<'username' | 'apiKey' | 'accountSid' | 'apiKeySid' | 'apiKeySecret', string>
>

export const MOST_SMS_PANELS = 10

declare module '#common/core/records.ts' {
  interface Records {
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
