import { z } from 'zod'
import { textIn } from '#server/account/copy.ts'
import {
  askForCode,
  codeAnswer,
  deliverCode,
  destinationsOf,
  sendCode,
  takeCode,
} from '#server/account/shared/codes.ts'
import { signedIn } from '#server/core/access.ts'
import { readAccount, updateAccount } from '#server/core/accounts/accounts.ts'
import { newCode, storeCode } from '#server/core/accounts/codes.ts'
import { hashPassword } from '#server/core/accounts/passwords.ts'
import { noteVerified } from '#server/core/accounts/verified.ts'
import type { Registry } from '#server/core/feature.ts'
import { openMail } from '#server/core/outside/mail.ts'
import { openSms } from '#server/core/outside/sms.ts'

/** Lets people show that it is really them, before they do what asks for the rule `verified`. */
export function serveStepUp(f: Registry<Record<never, never>>) {
  f.path('POST /auth/security/step-up', { input: {}, access: signedIn, changes: true }, async (_, c) => {
    const { account } = c.caller
    const destinations = destinationsOf(await readAccount(c.queries, account))
    return askForCode(c, f.settings, { purpose: 'step-up', account, destinations })
  })

  f.path(
    'POST /auth/security/send',
    { input: { challenge_token: z.string(), channel: z.enum(['email', 'sms']) }, access: signedIn, changes: true },
    (choice, c) => sendCode(c, f.settings, { purposes: ['step-up', 'contact'], account: c.caller.account }, choice),
  )

  f.path(
    'POST /auth/security/step-up/verify',
    { input: codeAnswer, access: signedIn, changes: false },
    async (answer, c) => {
      const { account, email } = c.caller
      await takeCode(c, { purposes: ['step-up'], account }, answer, async ({ queries }, { channel, destinations }) => {
        await noteVerified(queries, c.origin.token)
        const isReached = channel === 'email' && destinations.email === email
        if (isReached) await updateAccount(queries, account, { email_verified: true })
      })
      return {}
    },
  )

  const [sendMail, sendSms] = [openMail(f.settings), openSms(f.settings)]
  f.job(deliverCode, async ({ challenge }, { change, whose }) => {
    // The code is made here, so that what waits in the database to be done does not hold it.
    const code = newCode()
    const hash = await hashPassword(code, whose)
    const sending = await change(async ({ queries }) => {
      const waiting = await storeCode(queries, challenge, hash)
      return waiting && { ...waiting, ...(await readAccount(queries, waiting.account)) }
    })
    if (!sending) return
    const { channel, destination: to } = sending
    const language = sending.language_preference ?? 'en'
    const t = textIn(language)
    if (channel === 'sms') return sendSms({ to, text: `Ririda: ${code}\n${t('Tell this code to nobody.')}` })
    await sendMail({
      to,
      language,
      subject: t('Your Ririda verification code'),
      // Phones and people copy the code, so it stands alone, and in the digits of every keyboard.
      text: `${code}\n\n${t('This code works once, within ten minutes.\n\nIf you did not ask for it, somebody else is using your account: set a new password.')}`,
    })
  })
}
