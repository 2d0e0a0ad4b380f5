/** The providers of text messages at which there can be accounts, what each asks for, and what it can do. */
export const SMS_PROVIDERS = {
  FARAPAYAMAK: {
    name: 'Farapayamak',
    /** The first of these names the account, and the last is the secret. */
    fields: ['username', 'apiKey'],
    /** We ask it what has come in; or else it tells us. */
    inboundPolling: true,
    /** It has phone books that we can write. */
    phonebooks: false,
    /** It reads texts aloud on the phone. */
    voice: true,
  },
  TWILIO: {
    name: 'Twilio',
    fields: ['accountSid', 'apiKeySid', 'apiKeySecret'],
    inboundPolling: false,
    phonebooks: true,
    voice: false,
  },
} as const
export type SmsProviderId = keyof typeof SMS_PROVIDERS
export const SMS_PROVIDER_IDS = Object.keys(SMS_PROVIDERS) as SmsProviderId[]

/** What opens an account: of each provider only some of these. What is left out stays as it is. */
export type SmsCredentials = Partial<
  Record<'username' | 'apiKey' | 'accountSid' | 'apiKeySid' | 'apiKeySecret', string>
>

export const MOST_SMS_PANELS = 10

/** Whether an account there reaches a number, as it is written alike everywhere. */
export const canReach = (provider: SmsProviderId, number: string) =>
  (provider === 'FARAPAYAMAK' ? /^\+989\d{9}$/ : /^\+[1-9]\d{6,14}$/).test(number)

const messageIds: Record<SmsProviderId, RegExp> = {
  TWILIO: /^(SM|MM)[\da-f]{32}$/i,
  FARAPAYAMAK: /^\d{16,32}$/,
}
/** Whether a provider calls a message so. */
export const isProviderId = (provider: SmsProviderId, id: string) => messageIds[provider].test(id)
