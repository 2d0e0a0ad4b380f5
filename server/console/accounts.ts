import { mayOperate, type OperatorRole } from '#common/access/operators.ts'
import { linkToPassword } from '#server/account/shared/linkToPassword.ts'
import { textIn } from '#server/console/copy.ts'
import { createAccount, findAccount, readAccount } from '#server/core/accounts/accounts.ts'
import { noPassword } from '#server/core/accounts/passwords.ts'
import type { ListedAccount } from '#server/core/customers.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs.ts'
import { openMail } from '#server/core/mail.ts'
import type { Settings } from '#server/core/settings.ts'

/** Whoever runs the platform too is left to its owner, and whom the deployment itself names to nobody. */
export const mayChangeAccount = (
  role: OperatorRole | null,
  { email, status, operatorRole }: Pick<ListedAccount, 'email' | 'status' | 'operatorRole'>,
  { PLATFORM_ADMINS }: Settings,
) =>
  mayOperate(role, 'manageAccounts') &&
  status !== 'DEACTIVATED' &&
  !PLATFORM_ADMINS.includes(email) &&
  (!operatorRole || role === 'owner')

/** Mails somebody the link with which they set the password of an account that was made for them, or a new one. */
const sendRecovery = job<{ account: string; isNew: boolean }>('sendRecovery')

const day = 24 * 3_600_000

export function mailRecovery(f: Pick<Registry<Record<never, never>>, 'job' | 'settings'>) {
  const sendMail = openMail(f.settings)
  f.job(sendRecovery, async ({ account, isNew }, { change }) => {
    const { email, language_preference, address } = await change(async ({ queries }) => ({
      ...(await readAccount(queries, account)),
      address: await linkToPassword(queries, f.settings, account, isNew ? 7 * day : day),
    }))
    const language = language_preference ?? 'en'
    const t = textIn(language)
    await sendMail({
      to: email,
      language,
      subject: isNew ? t('Your account on Ririda') : t('A new password for Ririda'),
      text: isNew
        ? t('An account was made for you. Choose a password within a week, and it is yours.')
        : t('Ririda’s support sends you this link, with which you can choose a new password until tomorrow.'),
      link: { label: t('Choose a password'), address },
    })
  })
}

export const startRecovery = (c: Changing, account: string, isNew = false) => c.start(sendRecovery, { account, isNew })

/** The account with this address, or a new one that its owner opens with a link in their mail. */
export async function findOrCreateAccount(c: Changing, { email, full_name }: { email: string; full_name?: string }) {
  const known = await findAccount(c.queries, email)
  if (known) return { id: known.id, isNew: false }
  const id = await createAccount(c.queries, { email, password: noPassword, full_name })
  await startRecovery(c, id, true)
  return { id, isNew: true }
}
