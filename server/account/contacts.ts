import { z } from 'zod'
import type { CodeAnswer, CodeChallenge } from '#common/account/codes.ts'
import { guessPhoneCountry, internationalPhone, isValidMobileNumber } from '#common/account/phoneNumbers.ts'
import type { Language } from '#common/core/text/language.ts'
import { askForCode, sendCode, takeCode } from '#server/account/shared/codes.ts'
import { readAccount, updateAccount } from '#server/core/accounts/accounts.ts'
import { changeAddress } from '#server/core/accounts/changeAddress.ts'
import type { Destinations } from '#server/core/accounts/codes.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import type { Settings } from '#server/core/settings.ts'
import { tellOfEarlier } from '#server/workspaces/shared/invitations.ts'

export const emailAddress = z.string().trim().toLowerCase().max(320).pipe(z.email('Enter a valid email address.'))
export const mobileNumber = z
  .string()
  .max(50)
  .transform(text => internationalPhone(text))
  .refine(number => isValidMobileNumber(number, guessPhoneCountry(number)), 'Enter a valid mobile number.')

/** Sends a code to a new address or number of the caller, which is theirs once they have entered it. */
export const startContact = (c: Changing, settings: Settings, destinations: Destinations): Promise<CodeChallenge> =>
  c.change(async c => {
    const { account } = c.caller
    const challenge = await askForCode(c, settings, { purpose: 'contact', account, destinations })
    const choice = { challenge_token: challenge.challengeToken, channel: challenge.channel }
    return { ...challenge, ...(await sendCode(c, settings, { purposes: ['contact'], account }, choice)) }
  })

/** Warns somebody at the address that they had. */
export const tellOldAddress = job<{ to: string; address: string; language: Language }>('tellOldAddress', {
  sends: 'mail',
})

export const verifyContact = (c: Changing, answer: CodeAnswer) =>
  takeCode(c, { purposes: ['contact'], account: c.caller.account }, answer, async (c, { destinations }) => {
    const { email, sms } = destinations
    const { account, email: earlier } = c.caller
    if (sms) return updateAccount(c.queries, account, { phone: sms, verified_phone: sms })
    await updateAccount(c.queries, account, { email_verified: true })
    await c.start(tellOfEarlier, { account })
    if (!email || email === earlier) return
    await changeAddress(c.queries, account, email)
    const { language_preference } = await readAccount(c.queries, account)
    await c.start(tellOldAddress, { to: earlier, address: email, language: language_preference ?? 'en' })
  })
