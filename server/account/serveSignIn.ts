import { z } from 'zod'
import type { AskedMail, SessionAnswer, SignInAnswer } from '#common/account/session.ts'
import { textIn } from '#server/account/copy.ts'
import { signOnRequired, signInRefused } from '#server/account/errors.ts'
import { askForCode, codeAnswer, destinationsOf, sendCode, takeCode } from '#server/account/shared/codes.ts'
import { signUpClosed } from '#server/account/shared/errors.ts'
import { email, language, newPassword, short } from '#server/account/shared/inputs.ts'
import { linkToPassword, resetPurpose } from '#server/account/shared/linkToPassword.ts'
import { sendSignUp } from '#server/account/shared/sendSignUp.ts'
import { anyone } from '#server/core/access.ts'
import {
  changePassword,
  createAccount,
  findAccount,
  readAccount,
  updateAccount,
} from '#server/core/accounts/accounts.ts'
import { countAttempt, countMailOfDay } from '#server/core/accounts/attempts.ts'
import { findOwnDevice, rememberDevice, sparesCode } from '#server/core/accounts/devices.ts'
import { closeLinks, makeLink, openLink } from '#server/core/accounts/links.ts'
import { hashPassword, isPassword } from '#server/core/accounts/passwords.ts'
import { readOwnAccount } from '#server/core/accounts/readOwnAccount.ts'
import { openSession, readActivity } from '#server/core/accounts/sessions.ts'
import { findWorkspaceSignOn } from '#server/core/accounts/workspaceSignOn.ts'
import { Answer } from '#server/core/door/answer.ts'
import { Refusal, wrongInput } from '#server/core/errors.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { networkOf } from '#server/core/networkOf.ts'
import { openMail } from '#server/core/outside/mail.ts'
import { personOf } from '#server/core/personOf.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import type { Settings } from '#server/core/settings.ts'
import { acceptInvitation, findInvitation, tellOfEarlier } from '#server/workspaces/shared/invitations.ts'

type Language = z.output<typeof language>
const sendPasswordReset = job<{ email: string; language: Language }>('sendPasswordReset', { sends: 'mail' })
const tellAdministrators = job<{ email: string; message: string; language: Language }>('tellAdministrators', {
  sends: 'mail',
})
const signUpPurpose = 'sign-up'

const hour = 3_600_000

/** Checks the password of an account, or of one that does not exist. Whoever is wrong is refused with `refusal`. */
export async function checkPassword(c: Changing, email: string, password: string, refusal: Refusal) {
  const device = await findOwnDevice(c, email)
  const isNoGuess = await countAttempt(c.queries, email, c.origin.address, { device })
  const account = await findAccount(c.queries, email)
  if (!(await isPassword(password, account?.password))) throw refusal
  await isNoGuess()
  return account!.id
}

export async function answerSession(
  { queries }: Pick<Changing, 'queries'>,
  settings: Settings,
  account: string,
  token: string,
): Promise<SessionAnswer> {
  const [user, activity] = await Promise.all([readOwnAccount(queries, account, settings), readActivity(queries, token)])
  return { user, activity, token }
}

/** Lets somebody in who has shown who they are, or asks them for a code first. */
export async function admit(
  c: Changing,
  settings: Settings,
  id: string,
  { remember = true, signedOn }: { remember?: boolean; signedOn?: string } = {},
): Promise<SignInAnswer> {
  const account = await readAccount(c.queries, id)
  const isKnown = remember && (await sparesCode(c, id))
  // A temporary password may be known to many: it opens nothing without the mails of its owner. Nor does the word of a workspace
  // that has made the account: it could make one for any address, and would be that person here.
  if (account.must_change_password || !account.is_entered || ((account.two_factor || account.needs_code) && !isKnown)) {
    const question = { purpose: 'sign-in', account: id, destinations: destinationsOf(account) } as const
    return { mfaRequired: true, ...(await askForCode(c, settings, question)) }
  }
  return answerSession(c, settings, id, await openSession(c.queries, id, c.origin, signedOn))
}

/** The ways into an account for people who are not signed in. */
export function serveSignIn(f: Registry<Record<never, never>>) {
  const { settings } = f
  const access = anyone({ most: 10_000 }) // a whole company may sign in from one address in the morning
  const signIn = async (c: Changing, account: string) =>
    answerSession(c, settings, account, await openSession(c.queries, account, c.origin))

  // What checks a password changes nothing by itself: failed attempts count all the same, and nobody waits for the hash.

  f.path(
    'POST /auth/login',
    { input: { email, password: z.string(), remember: z.boolean().optional() }, access, changes: false },
    async ({ email, password, remember }, c) => {
      const refusal = signInRefused()
      const account = await checkPassword(c, email, password, refusal)
      if ((await findWorkspaceSignOn(c.queries, email))?.isRequired) throw signOnRequired()
      const answer = await admit(c, settings, account, { remember })
      return 'token' in answer ? new Answer(answer, { cookies: await rememberDevice(c, account) }) : answer
    },
  )

  f.path(
    'POST /auth/mfa/send',
    { input: { challenge_token: z.string(), channel: z.enum(['email', 'sms']) }, access, changes: true },
    (choice, c) => sendCode(c, settings, { purposes: ['sign-in'] }, choice),
  )

  f.path(
    'POST /auth/mfa/verify',
    { input: { ...codeAnswer, remember_mfa: z.boolean().default(false) }, access, changes: false },
    ({ remember_mfa, ...answer }, c) =>
      takeCode(c, { purposes: ['sign-in'] }, answer, async (c, { account, channel }) => {
        if (channel === 'email') await updateAccount(c.queries, account, { email_verified: true })
        const cookies = await rememberDevice(c, account, remember_mfa)
        return new Answer(await signIn(c, account), { cookies })
      }),
  )

  f.path(
    'POST /auth/workspace-invite/complete',
    { input: { invite_token: z.string(), password: newPassword, full_name: short }, access, changes: false },
    async ({ invite_token, password, full_name }, c) => {
      const { user_email } = (await findInvitation(c, invite_token)).invite
      if (!user_email) throw wrongInput('Anybody may hold this link: set up an account by email first.')
      const hash = await hashPassword(password, personOf(c))
      return c.change(async c => {
        // The link came by mail, so the address is theirs.
        const id = await createAccount(c.queries, {
          email: user_email,
          password: hash,
          full_name,
          email_verified: true,
        })
        const workspace = await acceptInvitation(c, invite_token, { id, email: user_email })
        await c.start(tellOfEarlier, { account: id }) // others may have invited them too
        await updateAccount(c.queries, id, { active_workspace_id: workspace.id })
        return { ...(await signIn(c, id)), workspace }
      })
    },
  )

  // Whether somebody has an account, no answer tells: the jobs find out.
  const asked: AskedMail = { isKept: !settings.SMTP_URL }

  f.path(
    'POST /auth/password-reset/request',
    { input: { identifier: email, language: language.default('en') }, access, changes: false },
    async ({ identifier, language }, c) => {
      await countAttempt(c.queries, `reset of ${identifier}`, c.origin.address, { kind: 'mail' })
      await c.change(c => c.start(sendPasswordReset, { email: identifier, language }))
      return asked
    },
  )
  f.path(
    'GET /auth/password-reset/preview',
    { input: { token: z.string() }, access, changes: false },
    async ({ token }, c) => {
      await openLink(c.queries, resetPurpose, token)
      return {}
    },
  )
  f.path(
    'POST /auth/password-reset/complete',
    { input: { token: z.string(), new_password: newPassword }, access, changes: false },
    async ({ token, new_password }, c) => {
      const account = await openLink(c.queries, resetPurpose, token)
      const hash = await hashPassword(new_password, personOf(c))
      await c.change(async ({ queries }) => {
        await changePassword(queries, account, hash)
        await updateAccount(queries, account, { email_verified: true }) // that is where the link went
      })
      return {}
    },
  )

  f.path('GET /auth/email-signup/options', { input: {}, access, changes: false }, () => ({
    availability: settings.SIGN_UP ? 'available' : 'closed',
  }))
  f.path(
    'POST /auth/email-signup/request',
    {
      input: {
        email: email.pipe(z.email()),
        language: language.default('en'),
        contact: z.string().max(41).optional(),
        invite_token: z.string().max(100).optional(),
      },
      access,
      changes: false,
    },
    async ({ email, language, contact, invite_token: invite }, c) => {
      // Whoever holds an invitation was let in by somebody, who may have invited a whole office.
      const invited = invite ? await findInvitation(c, invite) : undefined
      if (!invited && !settings.SIGN_UP) throw signUpClosed()
      await countAttempt(c.queries, `sign-up of ${email}`, c.origin.address, { kind: invited ? 'invited' : 'mail' })
      await countMailOfDay(c.queries, email, networkOf(c.origin.address), invited?.invite.created_by)
      const query = new URLSearchParams({ ...(contact && { contact }), ...(invite && { invite }) })
      await c.change(c => c.start(sendSignUp, { email, language, query: String(query) }))
      return asked
    },
  )
  f.path(
    'GET /auth/email-signup/preview',
    { input: { token: z.string() }, access, changes: false },
    async ({ token }, c) => ({ email: await openLink(c.queries, signUpPurpose, token) }),
  )
  f.path(
    'POST /auth/email-signup/complete',
    { input: { token: z.string(), password: newPassword, full_name: short }, access, changes: false },
    async ({ token, password, full_name }, c) => {
      const email = await openLink(c.queries, signUpPurpose, token)
      const hash = await hashPassword(password, personOf(c))
      return c.change(async c => {
        await closeLinks(c.queries, signUpPurpose, email)
        const id = await createAccount(c.queries, { email, password: hash, full_name, email_verified: true })
        await c.start(tellOfEarlier, { account: id })
        return signIn(c, id)
      })
    },
  )

  f.path(
    'POST /auth/contact-admin',
    {
      input: {
        identifier: email,
        message: z.string().trim().min(1).max(5000),
        language: language.default('en'),
      },
      access,
      changes: false,
    },
    async ({ identifier, message, language }, c) => {
      await countAttempt(c.queries, `message of ${identifier}`, c.origin.address, { kind: 'mail' })
      await countMailOfDay(c.queries, identifier, networkOf(c.origin.address))
      await c.change(c => c.start(tellAdministrators, { email: identifier, message, language }))
      return asked
    },
  )

  const sendMail = openMail(settings)
  f.job(sendPasswordReset, async ({ email, language }, { change }) => {
    const address = await change(async ({ queries }) => {
      const account = await findAccount(queries, email)
      return account && linkToPassword(queries, settings, account.id, { ms: hour, language })
    })
    if (!address) return
    const t = textIn(language)
    await sendMail({
      to: email,
      language,
      subject: t('Your new Ririda password'),
      text: t('Somebody, hopefully you, wants to set a new password for your account. The link works for an hour.'),
      link: { label: t('Set a new password'), address },
    })
  })

  f.job(sendSignUp, async ({ email, language, query, path = '/' }, { change }) => {
    const token = await change(async ({ queries }) => {
      const known = await findAccount(queries, email)
      return known?.isEntered ? '' : makeLink(queries, signUpPurpose, email, new Date(Date.now() + 24 * hour))
    })
    const t = textIn(language)
    const wishes = new URLSearchParams(query)
    wishes.set('language', language)
    const address = `${settings.ADDRESS}${path}?${wishes.toString()}`
    await sendMail({
      to: email,
      language,
      subject: t('Your Ririda account'),
      ...(token
        ? {
            text: t('Choose a password, and your account is ready. The link works for a day.'),
            link: { label: t('Set up your account'), address: `${address}&email_signup=${token}` },
          }
        : {
            text: t('You have an account already: sign in with this address.'),
            link: { label: t('Sign in'), address },
          }),
    })
  })

  f.job(tellAdministrators, async ({ email, message, language }, { change }) => {
    const owners = await change(async c => {
      const account = await findAccount(c.queries, email)
      const workspaces = account ? await findWorkspaces(c.queries, account.id) : []
      const own = await Promise.all(workspaces.map(id => c.systemIn(id).get('Workspace', id)))
      // An owner who can not get in needs somebody else.
      return own.map(({ owner_email }) => owner_email).filter(owner => owner !== email)
    })
    const t = textIn(language)
    for (const to of new Set(owners.length ? owners : [settings.OWNER_EMAIL]))
      await sendMail({
        to,
        language,
        subject: t('{0} needs help with signing in', email),
        text: `${t('{0} wrote this where people sign in. Nobody has checked who it was.', email)}\n\n${message}`,
      })
  })
}
