import type { RecordOf } from '#common/core/records.ts'
import type { FormalNotice, FormalNoticeHistory, UnsentNotice } from '#common/office/notices/formalNotice.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { forbidden, notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findPeople } from '#server/core/reach/people.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { alreadySent, noRecipients } from '#server/office/errors.ts'
import { capabilitiesOf, findOrganization } from '#server/office/shared/organization.ts'

const all = { limit: 100_000 }

/** Who looks after the organization sends notices. To write to one person alone is for the owner. */
async function rightsOf(c: Reading | Changing) {
  const { edit, appoint } = capabilitiesOf(c, await findOrganization(c))
  return { canPublish: edit, canTargetPerson: appoint }
}

const headOf = ({ id, title, audience, author_name, created_date }: RecordOf<'FormalNotice'>) => ({
  id,
  title,
  audience,
  authorName: author_name,
  sentAt: created_date,
})

export async function readHistory(c: Reading): Promise<FormalNoticeHistory> {
  const [rights, notices] = await Promise.all([
    rightsOf(c),
    c.list('FormalNotice', { sort: '-created_date', limit: 500, projection: 'head' }),
  ])
  const items = notices.map(notice => ({
    ...headOf(notice),
    acknowledged: notice.acknowledged,
    recipients: notice.recipients,
  }))
  return { ...rights, items }
}

/** Those who work in the company now, except for whoever writes to them. */
async function findRecipients(c: Changing, { audience, recipient }: UnsentNotice) {
  const query = { status: 'active' as const, ...(audience === 'PERSON' && { user_email: recipient }) }
  const memberships = await c.asSystem.list('WorkspaceMembership', { query, ...all })
  const accounts = memberships.map(({ user_id }) => user_id).filter(id => id !== c.caller.account)
  const people = await findPeople(c.queries, accounts, c.caller.workspace)
  return accounts.filter((_, at) => people[at]?.standing)
}

export async function publish({ requestId, title, body, audience, recipient }: UnsentNotice, c: Changing) {
  const { canPublish, canTargetPerson } = await rightsOf(c)
  if (!canPublish || (audience === 'PERSON' && !canTargetPerson)) throw forbidden()
  const [sent] = await c.asSystem.list('FormalNotice', { query: { id: requestId } })
  if (sent) {
    const isSame = sent.title === title && sent.body === body && sent.audience === audience
    if (isSame && (audience !== 'PERSON' || sent.member_emails?.includes(recipient))) return { id: sent.id }
    throw alreadySent()
  }
  const recipients = await findRecipients(c, { requestId, title, body, audience, recipient })
  if (!recipients.length) throw noRecipients()
  const author = await readAccount(c.queries, c.caller.account)
  const { id } = await c.asSystem.create('FormalNotice', {
    id: requestId,
    title,
    body,
    audience,
    recipients: recipients.length,
    acknowledged: 0,
    author_name: author.full_name || c.caller.email,
    ...(audience === 'PERSON' && { is_private: true, member_emails: [recipient] }),
  })
  for (const account of recipients) {
    const receipt = { id: fixedId(id, account), notice_id: id, is_acknowledged: false }
    await c.systemIn(c.caller.workspace, account).create('FormalNoticeReceipt', receipt)
  }
  return { id }
}

/** Who has become a guest since owes nothing any more. */
export async function readPending(c: Reading): Promise<{ notice: FormalNotice | null }> {
  if (!c.caller.standing) return { notice: null }
  const search = { query: { is_acknowledged: false }, sort: 'created_date', limit: 1 } as const
  const [receipt] = await c.list('FormalNoticeReceipt', search)
  if (!receipt) return { notice: null }
  const notice = await c.get('FormalNotice', receipt.notice_id)
  return { notice: { ...headOf(notice), body: notice.body } }
}

export async function acknowledge({ notice_id }: { notice_id: string }, c: Changing) {
  const [receipt] = await c.list('FormalNoticeReceipt', { query: { notice_id } })
  if (!receipt) throw notFound()
  const own = c.systemIn(c.caller.workspace, c.caller.account)
  let isNew = false
  await own.update('FormalNoticeReceipt', receipt.id, ({ is_acknowledged }) => {
    isNew = !is_acknowledged
    return { is_acknowledged: true }
  })
  if (isNew)
    await c.asSystem.update('FormalNotice', notice_id, ({ acknowledged }) => ({ acknowledged: acknowledged + 1 }))
  return {}
}
