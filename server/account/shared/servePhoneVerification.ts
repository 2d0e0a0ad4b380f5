import type { PhoneChallenge } from '#common/account/codes.ts'
import type { ServerFunctions } from '#common/core/functions.ts'
import { mobileNumber, startContact, verifyContact } from '#server/account/contacts.ts'
import { codeAnswer } from '#server/account/shared/codes.ts'
import { signedIn } from '#server/core/access.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { verified } from '#server/core/accounts/verified.ts'
import type { Changing, Registry } from '#server/core/feature.ts'

/**
 * Lets people verify their mobile number from the settings of notifications. `answer` reads those: with them the screen
 * shows at once what the number makes possible.
 */
export function servePhoneVerification<Settings extends object>(
  f: Pick<Registry<ServerFunctions>, 'path' | 'settings'>,
  answer: (c: Changing) => Promise<Settings>,
) {
  f.path(
    'POST /notifications/sms/verification/request',
    { input: { phone: mobileNumber }, access: signedIn, changes: false },
    async ({ phone }, c): Promise<PhoneChallenge | { alreadyVerified: true; settings: Settings }> => {
      const { verified_phone } = await readAccount(c.queries, c.caller.account)
      if (verified_phone === phone) return { alreadyVerified: true, settings: await answer(c) }
      await verified.check({}, c) // codes to sign in go there from now on
      const challenge = await startContact(c, f.settings, { sms: phone })
      return { ...challenge, maskedPhone: challenge.maskedDestination! }
    },
  )
  f.path(
    'POST /notifications/sms/verification/verify',
    { input: codeAnswer, access: signedIn, changes: false },
    async (given, c) => {
      await verifyContact(c, given)
      return answer(c)
    },
  )
}
