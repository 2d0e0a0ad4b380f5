import type { getTaskUpdateDelivery, sendTaskUpdateDelivery } from '#common/comments/functions.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import { textIn } from '#server/comments/copy.ts'
import { readAccounts } from '#server/core/accounts/accounts.ts'
import { once } from '#server/core/door/ledger.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { sendsNotices } from '#server/core/outside/workspaceSms.ts'
import type { Settings } from '#server/core/settings.ts'
import { findUnnamed } from '#server/interactions/shared/queries.ts'
import { canReach } from '#server/notifications/shared/canReach.ts'
import { inEachLanguage, type OutwardWay } from '#server/notifications/shared/notify.ts'
import { openReaders, openTelling } from '#server/tasks/shared/openTelling.ts'

/** Everybody whom a task concerns, but the caller. */
async function findPeople(c: Pick<Reading, 'queries' | 'caller'>, task: RecordOf<'Task'>) {
  const { id, assignee_emails = [], followers = [], created_by } = task
  const all = new Set([...assignee_emails, ...(await findUnnamed(c.queries, id)), ...followers, created_by])
  return [...all].filter(email => email !== c.caller.email)
}

async function countReached(c: Pick<Reading, 'queries' | 'systemIn' | 'caller'>, task: RecordOf<'Task'>) {
  const readersAmong = await openReaders(c, c.caller.account, task)
  const accounts = await readAccounts(c.queries, await readersAmong(await findPeople(c, task)))
  return (way: OutwardWay) => accounts.filter(account => canReach(account, way)).length
}

export async function countRecipients(
  { task_id }: InputOf<typeof getTaskUpdateDelivery>,
  c: Reading,
  settings: Settings,
): Promise<AnswerOf<typeof getTaskUpdateDelivery>> {
  const reached = await countReached(c, await c.get('Task', task_id))
  return {
    channels: {
      sms: { configured: await sendsNotices(c.queries, settings, c.caller.workspace), eligible: reached('sms') },
      email: { configured: true, eligible: reached('email') },
    },
  }
}

export async function deliverComment(
  { task_id, comment_id, channels }: InputOf<typeof sendTaskUpdateDelivery>,
  c: Changing,
): Promise<AnswerOf<typeof sendTaskUpdateDelivery>> {
  const comment = await c.get('Comment', comment_id)
  const { email, account } = c.caller
  if (comment.created_by !== email) throw forbidden()
  if (comment.task_id !== task_id) throw wrongInput('This comment is about another task.')
  const task = await c.get('Task', task_id)
  return once(c, `delivery ${comment_id}`, channels, async () => {
    const reached = await countReached(c, task)
    const { tell, actorName } = await openTelling(c, account, task, email, { comment_id })
    await tell(await findPeople(c, task), {
      event: 'comments',
      type: 'TASK_COMMENT',
      ways: channels,
      message: inEachLanguage(language => textIn(language)('{0} commented: {1}', actorName, QUOTE)),
      quoted: { entity: 'Comment', id: comment_id },
    })
    return { channels: Object.fromEntries(channels.map(way => [way, { delivered: 0, queued: reached(way) }])) }
  })
}
