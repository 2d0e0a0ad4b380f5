import { MOST_CHARACTERS } from '#common/comments/commentLimit.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { postMessage } from '#server/chat/shared/postMessage.ts'
import { postComment } from '#server/comments/shared/postComment.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { inNameOf } from '#server/core/reach/inNameOf.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import { findChannel } from '#server/email/inbound/queries.ts'
import { type Destination, takeWords } from '#server/email/inbound/takeWords.ts'
import { offerMailAddresses, refuseMail } from '#server/email/shared/arrivals.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

const closed = 'You can not write here from this address'

/** Whether somebody may do something: whoever may not hears nothing of it. */
const isAllowed = (work: () => Promise<unknown>) =>
  work().then(
    () => true,
    (error: unknown) => {
      if (error instanceof Refusal) return false
      throw error
    },
  )

offerMailAddresses({
  find: async ({ name, domain }, { change, settings }) =>
    settings.HOSTED_MAIL?.domains.includes(domain) && name.startsWith('channel-')
      ? change(({ queries }) => findChannel(queries, name))
      : undefined,
  take: (mail, { id: channelId, workspace }, taking) =>
    takeWords(
      mail,
      taking,
      async (c, accounts) => {
        for (const account of accounts) {
          const own = await inNameOf(c, account, workspace)
          if (own && (await isAllowed(() => own.check('ChatChannel', channelId, 'COMMENT'))))
            return { account, workspace }
        }
        throw refuseMail(closed)
      },
      (own, _, { text, ...words }) => {
        const title = mail.subject.trim()
        // An answer is known by what stands above it.
        const isNew = title && !/^(re|fwd?|پاسخ|ynt|yan[ıi]t)\s*:/i.test(title)
        const body = [isNew ? `**${title.replaceAll('*', '')}**` : [], text || []].flat().join('\n')
        return postMessage(own, { ...words, channelId, bodyRich: body.slice(0, MOST_CHARACTERS) }, { isHere: false })
      },
    ),
})

interface TaskPlace extends Destination {
  taskId: string
}

/** The tasks with this number or id on which somebody may comment, in all their workspaces. */
async function findTasks(c: Changing, account: string, name: string) {
  const query = /^\d{1,9}$/.test(name) ? { task_number: Number(name) } : { id: name }
  const found: TaskPlace[] = []
  for (const workspace of await findWorkspaces(c.queries, account)) {
    const own = await inNameOf(c, account, workspace)
    for (const task of (await own?.list('Task', { query, limit: 2 })) ?? [])
      if (taskCapabilities(task, await standingOn(own!, task.id)).canComment)
        found.push({ account, workspace, taskId: task.id })
  }
  return found
}

offerMailAddresses({
  find: ({ name, domain }, { settings }) =>
    Promise.resolve(
      settings.HOSTED_MAIL?.domains.includes(domain) ? /^task-([a-z\d-]{1,59})$/.exec(name)?.[1] : undefined,
    ),
  take: (mail, name, taking) =>
    takeWords(
      mail,
      taking,
      async (c, accounts): Promise<TaskPlace> => {
        const found = (await Promise.all(accounts.map(account => findTasks(c, account, name)))).flat()
        const [place] = found
        if (!place) throw refuseMail(closed)
        if (found.some(({ taskId }) => taskId !== place.taskId))
          throw refuseMail('Several tasks have this number: copy the address of yours from its menu')
        return place
      },
      (own, { taskId: task_id }, { text, ...words }) =>
        postComment(own, { ...words, task_id, body_rich: text.slice(0, MOST_CHARACTERS) }),
    ),
})
