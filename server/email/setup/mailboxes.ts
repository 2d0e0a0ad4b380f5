import { hasPermission } from '#common/access/permissions.ts'
import type { Standing } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { MailboxConnections, ShownMailbox } from '#common/email/setup/functions.ts'
import { forbidden, notFound, stale } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { openProviderSignOn } from '#server/core/outside/providerSignOn.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import type { Settings } from '#server/core/settings.ts'
import { usersOfMailbox, usesEmail } from '#server/email/shared/usersOfMailbox.ts'

type Mailbox = RecordOf<'MailboxConnection'>

/** Owner and admins set up the mailboxes that several people share, also those whose mails they do not read. */
export const managesMailboxes = ({ isOwner, standing, isPartner }: Omit<Standing, 'principals'>) =>
  !isPartner && (isOwner || standing === 'MANAGE')
export const mayConnect = ({ permissions, isPartner }: Caller) =>
  !isPartner && usesEmail({ permissions }) && hasPermission(permissions, 'email.connect')

/** Whether somebody may connect a mailbox, also one that was connected before. */
export const mayAdd = (caller: Caller, kind: Mailbox['kind']) =>
  (kind === 'SHARED' ? managesMailboxes : mayConnect)(caller)

/** Whoever sets up a mailbox says what leaves from it, if they have more than their own mails to send. */
export const choosesPurposes = (caller: Caller) =>
  managesMailboxes(caller) || hasPermission(caller.permissions, 'crm.campaigns')

/** A personal mailbox belongs to its person alone. */
export const setsUp = (caller: Caller, { kind, allowedUserIds }: Mailbox) =>
  kind === 'SHARED' ? managesMailboxes(caller) : usesEmail(caller) && allowedUserIds.includes(caller.account)

/** A mailbox that the caller is about to set up, as they have seen it. */
export async function takeMailbox(c: Reading, id: string, revision?: number) {
  const [mailbox] = await c.asSystem.list('MailboxConnection', { query: { id } })
  if (!mailbox) throw notFound()
  if (!setsUp(c.caller, mailbox)) {
    await c.check('MailboxConnection', id, 'VIEW')
    throw forbidden()
  }
  if (revision !== undefined && mailbox.revision !== revision) throw stale()
  return mailbox
}

export async function listMailboxConnections(_: unknown, c: Reading, settings: Settings): Promise<MailboxConnections> {
  const own = await c.list('MailboxConnection', { sort: 'created_date' })
  const readable = new Set(own.map(({ id }) => id))
  const shared = managesMailboxes(c.caller)
    ? await c.asSystem.list('MailboxConnection', { query: { kind: 'SHARED' }, sort: 'created_date' })
    : []
  const unread = shared.filter(({ id }) => !readable.has(id))
  const all = [...own, ...unread]
  const query = { connectionId: all.map(({ id }) => id) }
  const [members, receiving, challenges] = await Promise.all([
    unread.length ? listMembers(c.queries, c.caller.workspace) : [],
    c.asSystem.list('MailboxReceiving', { query }),
    c.asSystem.list('MailSenderChallenge', { query }),
  ])
  const items = all.map((mailbox): ShownMailbox => {
    const { id } = mailbox
    const canConfigure = setsUp(c.caller, mailbox)
    const { state, code } = receiving.find(({ connectionId }) => connectionId === id) ?? {}
    return {
      ...mailbox,
      ...(!canConfigure && { endpoints: undefined }),
      canReadMailbox: readable.has(id),
      canConfigure,
      problem: code ?? mailbox.sendingProblem ?? undefined,
      isPaused: state === 'PAUSED',
      isUnused: !readable.has(id) && !usersOfMailbox(mailbox, members).length,
      challenge: canConfigure ? challenges.find(({ connectionId }) => connectionId === id) : undefined,
    }
  })
  const signOn = openProviderSignOn(settings, '/WorkspaceEmail')
  return {
    canConnectPersonal: mayConnect(c.caller),
    canConnectShared: managesMailboxes(c.caller),
    canChoosePurposes: choosesPurposes(c.caller),
    deliveryConfigured: !!settings.SMTP_URL,
    providers: (['google', 'outlook'] as const).filter(provider => signOn.find(provider)),
    items,
  }
}
