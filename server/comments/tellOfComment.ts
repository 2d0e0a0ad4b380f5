import { defaultResourcePath } from '#common/access/sharing.ts'
import { preview } from '#common/core/text/plainText.ts'
import { mentionsIn, findNamed } from '#server/chat/shared/mentions.ts'
import { textIn } from '#server/comments/copy.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { openColleagues } from '#server/core/colleagues.ts'
import { job, type Working } from '#server/core/jobs.ts'
import { type Belonging, mayReach } from '#server/core/records/belonging.ts'
import { inEachLanguage, notify, type Telling } from '#server/notifications/shared/notify.ts'

interface Told {
  comment: string
  /** Its author's. */
  account: string
  workspace: string
}

/** Tells people of a new comment, each in one way: that it mentions them, answers them, or is about a task of theirs. */
export const tellOfComment = job<Told>('tellOfComment')

export const serveTelling = ({ comment: id, account, workspace }: Told, { change }: Working) =>
  change(async c => {
    const inside = c.systemIn(workspace, account)
    const [comment] = await inside.list('Comment', { query: { id } })
    if (!comment) return // it has been deleted meanwhile
    const { task_id, created_by: author, parent_comment_id } = comment
    const task = await inside.get('Task', task_id)
    const root = parent_comment_id ? await inside.get('Comment', parent_comment_id) : undefined
    const { assignee_emails = [], followers = [] } = task

    const mentions = mentionsIn(comment.body_rich)
    const named = await findNamed(inside, mentions)
    if (mentions.some(({ mentionType }) => mentionType === 'assignees')) named.push(...assignee_emails)
    const answered = root ? [root.created_by, ...(root.reply_emails ?? [])] : []

    const { find } = await openColleagues(c.queries, workspace)
    const row = (await inside.check('Task', task_id, 'VIEW')) as Belonging
    const [{ full_name } = { full_name: '' }] = await findPeople(c.queries, [author])
    const name = full_name || author
    const place = new URLSearchParams({ comment_id: id, ...(root && { root_comment_id: root.id }) })
    const isKnown = new Set([author])

    async function tell(emails: string[], event: 'mentions' | 'comments', type: string, title: Telling['title']) {
      const fresh = [...new Set(emails)].filter(email => !isKnown.has(email))
      for (const email of fresh) isKnown.add(email)
      const people = await Promise.all(fresh.map(find))
      const to = people.flatMap(person => (person && mayReach(person, row, 'VIEW') ? person.account : []))
      if (!to.length) return
      await c.start(notify, {
        to,
        event,
        type,
        title,
        message: preview(comment!.body_text, 300),
        url: `${defaultResourcePath('Task', task_id)}&${place.toString()}`,
        workspace,
        actor: author,
        group: `${event} ${root?.id ?? task_id}`,
        task: task_id,
        metadata: { comment_id: id, parent_comment_id, task_title: task.title },
      })
    }

    const about = task.title
    const say = (text: Parameters<ReturnType<typeof textIn>>[0]) =>
      inEachLanguage(language => textIn(language)(text, name, about))
    await tell(named, 'mentions', 'MENTION', say('{0} mentioned you in “{1}”'))
    await tell(answered, 'comments', 'TASK_COMMENT', say('{0} replied in “{1}”'))
    const others = [...assignee_emails, ...followers, task.created_by]
    await tell(others, 'comments', 'TASK_COMMENT', say('{0} commented on “{1}”'))
  })
