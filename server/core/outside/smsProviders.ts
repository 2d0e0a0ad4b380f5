import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { z } from 'zod'
import type { Settings } from '#server/core/settings.ts'

/** What a provider asks for before it lets somebody use an account. */
export type SmsCredentials = Record<string, string>

/** The providers at which a workspace can have an account, and what each asks for. */
export const SMS_PROVIDERS = {
  FARAPAYAMAK: { name: 'Farapayamak', fields: ['username', 'apiKey'] },
  TWILIO: { name: 'Twilio', fields: ['accountSid', 'apiKeySid', 'apiKeySecret'] },
} as const
export type SmsProviderId = keyof typeof SMS_PROVIDERS

const accounts = z.array(
  z.object({
    provider: z.string(),
    credentials: z.record(z.string(), z.string()),
    lines: z.array(z.string()),
  }),
)

/**
 * The numbers from which an account at a provider may send, or nothing if the provider does not know the credentials. Nothing is
 * sent. So far all providers are the file `sms-accounts.json`, as all messages end in the folder `sms`.
 */
export async function readSenderLines(
  { DATA_DIR }: Settings,
  provider: SmsProviderId,
  credentials: SmsCredentials,
): Promise<string[] | undefined> {
  const text = await readFile(join(DATA_DIR, 'sms-accounts.json'), 'utf8').catch(() => '[]')
  const account = accounts
    .parse(JSON.parse(text))
    .find(
      each =>
        each.provider === provider &&
        SMS_PROVIDERS[provider].fields.every(field => each.credentials[field] === credentials[field]),
    )
  return account?.lines
}
