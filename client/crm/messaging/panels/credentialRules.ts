import { SMS_PROVIDERS, type SmsCredentials, type SmsProviderId } from '#common/usage/smsPanels.ts'

/** How long each part of what opens an account can be, and how it looks. */
export const credentialRules: Record<keyof SmsCredentials, { most: number; pattern?: RegExp }> = {
  username: { most: 200 },
  apiKey: { most: 1000 },
  accountSid: { most: 34, pattern: /^AC[\da-f]{32}$/i },
  apiKeySid: { most: 34, pattern: /^SK[\da-f]{32}$/i },
  apiKeySecret: { most: 256 },
}

/** Whether there is all that an account asks for. */
export const isWhole = (provider: SmsProviderId, credentials: SmsCredentials) =>
  SMS_PROVIDERS[provider].fields.every(field => {
    const value = credentials[field]?.trim() ?? ''
    return !!value && (credentialRules[field].pattern?.test(value) ?? true)
  })
