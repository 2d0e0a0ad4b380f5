import { linkToPassword } from '#server/account/shared/linkToPassword.ts'
import { textIn } from '#server/console/copy.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { openMail } from '#server/core/outside/mail.ts'

/** Why somebody gets a link with which they choose a password: each reason has its own mail. */
type Reason = 'newAccount' | 'newStaff' | 'recovery'

const sendPasswordLink = job<{ account: string; reason: Reason }>('sendPasswordLink', { sends: 'mail' })

export const mailPasswordLink = (c: Changing, account: string, reason: Reason) =>
  c.start(sendPasswordLink, { account, reason })

const day = 24 * 3_600_000

export function servePasswordMail(f: Pick<Registry<Record<never, never>>, 'job' | 'settings'>) {
  const sendMail = openMail(f.settings)
  f.job(sendPasswordLink, async ({ account, reason }, { change }) => {
    const { email, language, address } = await change(async ({ queries }) => {
      const { email, language_preference } = await readAccount(queries, account)
      const language = language_preference ?? 'en'
      const ms = reason === 'recovery' ? day : 7 * day
      return { email, language, address: await linkToPassword(queries, f.settings, account, { ms, language }) }
    })
    const t = textIn(language)
    const [subject, text] = {
      newAccount: [
        t('Your account on Ririda'),
        t('An account was made for you. Choose a password within a week, and it is yours.'),
      ],
      newStaff: [
        t('Your place in the Ririda team'),
        t('You work for the platform from now on. Choose a password within a week to begin.'),
      ],
      recovery: [
        t('A new password for Ririda'),
        t('Ririda’s support sends you this link, with which you can choose a new password until tomorrow.'),
      ],
    }[reason] as [string, string]
    await sendMail({ to: email, language, subject, text, link: { label: t('Choose a password'), address } })
  })
}
