import { z } from 'zod'
import type { CodeChallenge, CodeSending } from '#common/account/codes.ts'
import { textIn } from '#server/account/copy.ts'
import { signedIn } from '#server/core/access.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { countAttempt } from '#server/core/accounts/attempts.ts'
import {
  claimSending,
  findCode,
  newCode,
  openChallenge,
  resendAfterSeconds,
  spendCode,
  storeCode,
  wrongCode,
} from '#server/core/accounts/codes.ts'
import { hashPassword, isPassword } from '#server/core/accounts/passwords.ts'
import { noteVerified } from '#server/core/accounts/verified.ts'
import type { Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs.ts'
import { openMail } from '#server/core/mail.ts'

const sendCode = job<{ account: string; challenge: string }>('sendCode')

/** a•••@example.com */
const mask = (email: string) => email.replace(/^(.).*(?=@)/, '$1•••')

/** Lets people show that it is really them, before they do what asks for the rule `verified`. */
export function serveStepUp(f: Registry<Record<never, never>>) {
  f.path(
    'POST /auth/security/step-up',
    { input: {}, access: signedIn, changes: true },
    async (_, { queries, caller }): Promise<CodeChallenge> => ({
      challengeToken: await openChallenge(queries, caller.account),
      channel: 'email',
      methods: [{ channel: 'email', maskedDestination: mask(caller.email), available: true }],
      sent: false,
    }),
  )

  f.path(
    'POST /auth/security/send',
    { input: { challenge_token: z.string(), channel: z.literal('email') }, access: signedIn, changes: true },
    async ({ challenge_token }, c): Promise<CodeSending> => {
      const { account, email } = c.caller
      await c.start(sendCode, { account, challenge: await claimSending(c.queries, account, challenge_token) })
      return { sent: true, maskedDestination: mask(email), resendAfterSeconds }
    },
  )

  f.path(
    'POST /auth/security/step-up/verify',
    { input: { challenge_token: z.string(), code: z.string().max(100) }, access: signedIn, changes: false },
    async ({ challenge_token, code }, c) => {
      const { account } = c.caller
      const isNoGuess = await countAttempt(c.queries, `code of ${account}`, c.origin.address)
      const hash = await findCode(c.queries, account, challenge_token)
      if (!hash || !(await isPassword(code, hash))) throw wrongCode()
      await c.change(async ({ queries }) => {
        await spendCode(queries, challenge_token, hash)
        await noteVerified(queries, c.origin.token)
      })
      await isNoGuess()
      return {}
    },
  )

  const sendMail = openMail(f.settings)
  f.job(sendCode, async ({ account, challenge }, { change }) => {
    // The code is made here, so that what waits in the database to be done does not hold it.
    const code = newCode()
    const hash = await hashPassword(code)
    const person = await change(
      async ({ queries }) => (await storeCode(queries, challenge, hash)) && readAccount(queries, account),
    )
    if (!person) return
    const language = person.language_preference ?? 'en'
    const t = textIn(language)
    await sendMail({
      to: person.email,
      language,
      subject: t('Your Ririda verification code'),
      text: t(
        'Your code is {0}. It works once, within ten minutes.\n\nIf you did not ask for it, somebody else is using your account: set a new password.',
        code,
      ),
    })
  })
}
