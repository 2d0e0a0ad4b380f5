import { z } from 'zod'
import type { AccountSecurity } from '#common/account/session.ts'
import { checkOwnPassword, confirmOwner, hasPassword } from '#server/account/confirmOwner.ts'
import { emailAddress, mobileNumber, startContact, tellOldAddress, verifyContact } from '#server/account/contacts.ts'
import { textIn } from '#server/account/copy.ts'
import { codeAnswer } from '#server/account/shared/codes.ts'
import { signedIn } from '#server/core/access.ts'
import { readAccount, updateAccount } from '#server/core/accounts/accounts.ts'
import { forgetDevices } from '#server/core/accounts/devices.ts'
import { endSessions, listSessions } from '#server/core/accounts/sessions.ts'
import { verified } from '#server/core/accounts/verified.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { openMail } from '#server/core/outside/mail.ts'

const password = z.string().max(1000).optional()

/** What keeps an account its owner's: where codes go, whether signing in asks for one, and who is signed in. */
export function serveSecurity(f: Registry<Record<never, never>>) {
  async function answerSecurity(c: Changing): Promise<AccountSecurity> {
    const account = await readAccount(c.queries, c.caller.account)
    return {
      email: account.email,
      emailVerified: account.email_verified,
      phone: account.verified_phone || account.phone,
      phoneVerified: !!account.verified_phone,
      twoFactor: account.two_factor,
      needsTwoFactor: account.needs_code,
      hasPassword: await hasPassword(c.queries, account.email),
    }
  }
  f.path('GET /auth/security', { input: {}, access: signedIn, changes: false }, (_, c) => answerSecurity(c))

  const contact = z.discriminatedUnion('channel', [
    z.object({ channel: z.literal('email'), destination: emailAddress }),
    z.object({ channel: z.literal('sms'), destination: mobileNumber }),
  ])
  f.path(
    'POST /auth/security/contacts/start',
    { input: { contact, password }, access: signedIn, changes: false },
    async ({ contact: { channel, destination }, password }, c) => {
      await confirmOwner(c, password)
      return startContact(c, f.settings, { [channel]: destination })
    },
  )
  f.path(
    'POST /auth/security/contacts/verify',
    { input: codeAnswer, access: signedIn, changes: false },
    async (answer, c) => {
      await verifyContact(c, answer)
      return answerSecurity(c)
    },
  )
  const sendMail = openMail(f.settings)
  f.job(tellOldAddress, ({ to, address, language }) => {
    const t = textIn(language)
    const subject = t('The address of your Ririda account has changed')
    const text = t(
      'You now sign in as {0}.\n\nIf it was not you who changed this, tell an admin of your workspace at once.',
      address,
    )
    return sendMail({ to, language, subject, text })
  })

  f.path(
    'POST /auth/security/enabled',
    { input: { enabled: z.boolean(), password }, access: verified, changes: false },
    async ({ enabled, password }, c) => {
      await checkOwnPassword(c, password)
      await c.change(({ queries }) => updateAccount(queries, c.caller.account, { two_factor: enabled }))
      return answerSecurity(c)
    },
  )

  f.path('GET /auth/security/sessions', { input: {}, access: signedIn, changes: false }, (_, c) =>
    listSessions(c.queries, c.caller.account, c.origin.token),
  )
  f.path(
    'DELETE /auth/security/sessions/:id',
    { input: { id: z.string() }, access: signedIn, changes: true },
    async ({ id }, c) => {
      if (!(await endSessions(c.queries, c.caller.account, { id }))) throw notFound()
      await forgetDevices(c.queries, c.caller.account) // whoever has found a lost one may know the password
      return {}
    },
  )
  f.path('POST /auth/security/sessions/revoke-others', { input: {}, access: signedIn, changes: true }, async (_, c) => {
    await forgetDevices(c.queries, c.caller.account)
    return { ended: await endSessions(c.queries, c.caller.account, { except: c.origin.token }) }
  })
}
