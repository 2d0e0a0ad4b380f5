import { standingOf } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import { preview } from '#common/core/text/plainText.ts'
import { findNamed, mentionsIn } from '#server/chat/shared/mentions.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Writes } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs.ts'
import { notify } from '#server/notifications/shared/notify.ts'

interface Told {
  message: string
  /** The sender's. */
  account: string
  /** Of the conversation, or nothing for a DM. */
  workspace: string | null
}

/** Tells those who read a conversation of a new message, each as they want to hear it. */
export const tellOfMessage = job<Told>('tellOfMessage')

const all = 100_000

export const serveTelling = ({ message, account, workspace }: Told, { change }: Working) =>
  change(async c => {
    const inside = c.systemIn(workspace ?? '', account)
    const [told] = await inside.list('ChatMessage', { query: { id: message } })
    if (!told || told.deleted_at) return // it has been deleted meanwhile
    const channel = await inside.get('ChatChannel', told.channel_id)
    const readers = await findReaders(c, inside, channel)
    const root = told.parent_message_id ? await inside.get('ChatMessage', told.parent_message_id) : undefined
    const people = readers.filter(({ id, email }) => id !== account && (!root || !!root.thread_emails?.includes(email)))
    if (!people.length) return

    const mentions = mentionsIn(told.body_rich)
    const named = await findNamed(inside, mentions)
    const isForAll = mentions.some(({ mentionType }) => mentionType === 'everyone')
    const [sender] = await findPeople(c.queries, [told.sender_id])
    const name = sender?.full_name || told.sender_id
    const place = new URLSearchParams({ channel: channel.id, ...(root && { thread: root.id }), message })
    await c.start(notify, {
      to: people.map(({ id }) => id),
      event: 'chat',
      type: 'CHAT',
      title: channel.type === 'DM' ? name : `${name} · ${channel.name}`,
      message: preview(told.body_text, 300),
      url: `/Chat?${place.toString()}`,
      workspace: workspace ?? undefined,
      actor: told.sender_id,
      channel: channel.id,
      number: root ? undefined : told.number,
      mode: channel.default_notification_mode,
      mentioned: people.filter(({ email }) => isForAll || named.includes(email)).map(({ id }) => id),
    })
  })

/** Everybody who may read a conversation. */
async function findReaders(c: Changing, inside: Writes, channel: RecordOf<'ChatChannel'>) {
  const { type, is_private, member_emails = [], access_team_ids = [], created_by, workspace_id } = channel
  if (type === 'DM') return findPeople(c.queries, member_emails)
  const [workspace, memberships, roles, teams] = await Promise.all([
    inside.get('Workspace', workspace_id!),
    inside.list('WorkspaceMembership', { query: { status: 'active' }, limit: all }),
    inside.list('Role', { limit: all }),
    access_team_ids.length ? inside.list('Team', { query: { id: access_team_ids } }) : [],
  ])
  const members = new Set([
    ...(type === 'TEAM' ? [] : [created_by]),
    ...member_emails,
    ...teams.flatMap(team => team.member_emails),
  ])
  return memberships
    .filter(membership => {
      const role = roles.find(({ id }) => id === membership.role_id)
      return is_private ? members.has(membership.user_email) : standingOf({ workspace, membership, role })?.standing
    })
    .map(({ user_id: id, user_email: email }) => ({ id, email }))
}
