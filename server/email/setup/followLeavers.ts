import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { listMembers, type Member } from '#server/core/reach/listMembers.ts'
import type { Settings } from '#server/core/settings.ts'
import { textIn } from '#server/email/setup/copy.ts'
import { disconnectMailbox } from '#server/email/setup/saveConnection.ts'
import { settleMailbox, tellMailboxManagers } from '#server/email/setup/tellMailboxManagers.ts'
import { usersOfMailbox } from '#server/email/shared/usersOfMailbox.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

type Mailbox = RecordOf<'MailboxConnection'>

/** Those who manage the shared mailboxes hear of each of these that nobody reads any more, until somebody does again. */
export async function tellOfUnused(c: Changing, mailboxes: readonly Mailbox[]) {
  const members = mailboxes.length ? await listMembers(c.queries, c.caller.workspace) : []
  await settleUsed(c, mailboxes, members)
  for (const mailbox of mailboxes) {
    if (mailbox.disconnectedAt || usersOfMailbox(mailbox, members).length) continue
    await tellMailboxManagers(c, c.caller.workspace, mailbox, {
      type: 'MAILBOX_UNUSED',
      title: inEachLanguage(language => textIn(language)('Nobody uses {0} any more', mailbox.address)),
      message: inEachLanguage(language =>
        textIn(language)('It goes on receiving emails that nobody can read. Choose who uses it.'),
      ),
    })
  }
}

/** Somebody reads these again. */
const settleUsed = (c: Changing, mailboxes: readonly Mailbox[], members: readonly Member[]) =>
  settleMailbox(
    c,
    mailboxes.flatMap(mailbox => (usersOfMailbox(mailbox, members).length ? mailbox.id : [])),
    'MAILBOX_UNUSED',
  )

/** Whoever is let in again reads the shared mailboxes that still name them. */
export async function followReturners(returners: RecordOf<'WorkspaceMembership'>[], c: Changing) {
  const members = await listMembers(c.queries, c.caller.workspace)
  const back = members.filter(({ id }) => returners.some(({ user_id }) => user_id === id))
  await settleUsed(c, await c.asSystem.list('MailboxConnection', { query: { kind: 'SHARED' } }), back)
}

/** Ends the own mailboxes of those who use no email here any more. Shared ones go on. */
export const followLeavers =
  (settings: Settings) => async (leavers: RecordOf<'WorkspaceMembership'>[], c: Changing) => {
    for (const { user_id, user_email, status } of leavers) {
      const own = await c.asSystem.list('MailboxConnection', { query: { kind: 'PERSONAL', allowedUserIds: user_id } })
      for (const mailbox of own) if (!mailbox.disconnectedAt) await disconnectMailbox(c, settings, mailbox)

      const teams = new Set(
        (await c.asSystem.list('Team', { query: { member_emails: user_email } })).map(({ id }) => id),
      )
      const isTheirs = ({ allowedUserIds, allowedTeamIds = [] }: Mailbox) =>
        allowedUserIds.includes(user_id) || allowedTeamIds.some(team => teams.has(team))
      const shared = (await c.asSystem.list('MailboxConnection', { query: { kind: 'SHARED' } })).filter(isTheirs)
      const left: Mailbox[] = []
      for (const { id } of shared)
        left.push(
          await c.asSystem.update('MailboxConnection', id, known =>
            // Whoever is still here reads it again once their role lets them.
            status === 'active' ? {} : { allowedUserIds: known.allowedUserIds.filter(each => each !== user_id) },
          ),
        )
      await tellOfUnused(c, left)
    }
  }
