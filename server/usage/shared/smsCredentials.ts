import { z } from 'zod'

const twilioName = 'Twilio names accounts by “AC”, and keys by “SK”, each with 32 digits or letters up to F after that.'
const named = (pattern: RegExp, example: string) =>
  z
    .string()
    .trim()
    .regex(pattern, twilioName)
    .meta({ examples: [example.padEnd(34, '0')] })
    .optional()

/** What opens an account at a provider of text messages, as people enter it. */
export const smsCredentials = z.object({
  username: z.string().trim().max(200).optional(),
  apiKey: z.string().max(1000).optional(),
  accountSid: named(/^AC[\da-f]{32}$/i, 'AC'),
  apiKeySid: named(/^SK[\da-f]{32}$/i, 'SK'),
  apiKeySecret: z.string().max(256).optional(),
})
