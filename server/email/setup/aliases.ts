import { json } from 'node:stream/consumers'
import { z } from 'zod'
import type { InputOf } from '#common/core/functions.ts'
import type { AliasChoice } from '#common/email/setup/functions.ts'
import type * as functions from '#common/email/setup/functions.ts'
import { ALIAS_DAYS } from '#common/email/setup/records.ts'
import { notFound, stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { askOutside } from '#server/core/outside/askOutside.ts'
import { openProviderSignOn } from '#server/core/outside/providerSignOn.ts'
import { report } from '#server/core/report.ts'
import type { Settings } from '#server/core/settings.ts'
import { inDays } from '#server/email/setup/inDays.ts'
import { takeMailbox } from '#server/email/setup/mailboxes.ts'
import { emailRefusal } from '#server/email/shared/errors.ts'
import { readMailboxKey } from '#server/email/shared/withMailbox.ts'

const answered = z.object({
  sendAs: z.array(
    z.object({
      sendAsEmail: z.string().max(320),
      isPrimary: z.boolean().optional(),
      verificationStatus: z.string().optional(),
      smtpMsa: z.unknown().optional(),
    }),
  ),
})

/** What Google says of the addresses from which somebody may write there. */
async function listChoices(c: Reading, settings: Settings, connectionId: string): Promise<AliasChoice[]> {
  const { key } = await readMailboxKey(c, settings, { workspace: c.caller.workspace, connectionId }, 'smtp')
  if (!('accessToken' in key)) return []
  const own = openProviderSignOn(settings, '/WorkspaceEmail').find('google')?.senders
  const address = new URL('/gmail/v1/users/me/settings/sendAs', own ?? 'https://gmail.googleapis.com')
  const headers = { authorization: `Bearer ${key.accessToken}` }
  try {
    const { status, body } = await askOutside(address, { headers }, own ? [address.host] : [])
    if (status !== 200) throw new Error(`It answers ${status}.`)
    return answered.parse(await json(body)).sendAs.flatMap(({ sendAsEmail, isPrimary, verificationStatus, smtpMsa }) =>
      isPrimary
        ? []
        : {
            address: sendAsEmail.toLowerCase(),
            accepted: verificationStatus === 'accepted',
            smtpRouting: smtpMsa ? 'OTHER' : 'GMAIL_DIRECT',
          },
    )
  } catch (error) {
    report('The addresses of a mailbox could not be read:', error)
    throw emailRefusal('EMAIL_UNAVAILABLE')
  }
}

export async function readAliasOptions(
  { connection_id }: InputOf<typeof functions.readAliasOptions>,
  c: Reading,
  settings: Settings,
) {
  const { provider } = await takeMailbox(c, connection_id)
  const choices = provider === 'GOOGLE_OAUTH' ? await listChoices(c, settings, connection_id) : []
  return { choices, reviewHash: hashOfReview(choices) }
}

export async function approveAlias(
  { connection_id: connectionId, address, reviewHash }: InputOf<typeof functions.approveAlias>,
  c: Reading,
  settings: Settings,
) {
  const now = await readAliasOptions({ connection_id: connectionId }, c, settings)
  const choice = now.choices.find(each => each.address === address)
  if (now.reviewHash !== reviewHash || !choice?.accepted || choice.smtpRouting !== 'GMAIL_DIRECT') throw stale()
  return c.change(async c => {
    const expiresAt = inDays(ALIAS_DAYS)
    const [known] = await c.asSystem.list('SendingAlias', { query: { connectionId, address, state: 'ACTIVE' } })
    return known
      ? c.asSystem.update('SendingAlias', known.id, { expiresAt })
      : c.asSystem.create('SendingAlias', { connectionId, address, state: 'ACTIVE', expiresAt })
  })
}

/** What is queued to go out from it stays here. */
export async function withdrawAlias({ alias_id }: InputOf<typeof functions.withdrawAlias>, c: Changing) {
  const [alias] = await c.asSystem.list('SendingAlias', { query: { id: alias_id } })
  if (!alias) throw notFound()
  await takeMailbox(c, alias.connectionId)
  return c.asSystem.update('SendingAlias', alias_id, { state: 'REVOKED' })
}
