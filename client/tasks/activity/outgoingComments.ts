import type { KeptMessage } from '#client/chat/shared/outgoing/createDelivery.ts'
import { createOutbox } from '#client/chat/shared/outgoing/createOutbox.ts'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { entities } from '#client/core/data/entities.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { commentScope } from '#client/tasks/activity/commentScope.ts'
import { textIn } from '#client/tasks/activity/copy.ts'
import { createComment, sendTaskUpdateDelivery } from '#client/tasks/activity/data.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type * as functions from '#common/comments/functions.ts'
import type { InputOf } from '#common/core/functions.ts'

interface KeptComment extends KeptMessage {
  task_id: string
  parent_comment_id?: string
  /** In these ways it also goes to the people of the task. */
  channels?: functions.DeliveryChannel[]
}

/** Without a connection it is tried again with the comment. What the server refuses does not take the comment back. */
async function deliver(delivery: InputOf<typeof functions.sendTaskUpdateDelivery>) {
  const t = textIn()
  try {
    const { channels } = await sendTaskUpdateDelivery(delivery)
    const counts = Object.values(channels)
    const [queued, delivered] = (['queued', 'delivered'] as const).map(name =>
      counts.reduce((sum, count) => sum + count[name], 0),
    ) as [number, number]
    if (queued)
      toast({
        title: t('Delivery queued'),
        description: t('Delivery follows each recipient’s quiet hours and digest settings.'),
      })
    else if (delivered) toast({ title: t('Sent to {0} people', delivered) })
    else toast({ variant: 'destructive', title: t('Nobody could be reached in this way.') })
  } catch (error) {
    if (!isRequestError(error) || !error.response) throw error
    toast({
      variant: 'destructive',
      title: t('The comment stands, but was not sent on'),
      description: localizeUiError(error),
    })
  }
}

const isUnsent = (taskId: string) =>
  taskEditStore
    .pending()
    .some(({ task_id, operation, state }) => task_id === taskId && operation === 'create' && state === 'PENDING')

/** What was written about a new task without connection can only follow it: a failure here has it tried again. */
async function sendTaskFirst(taskId: string) {
  if (isUnsent(taskId)) await taskEditStore.flush()
  if (isUnsent(taskId)) throw new Error('The server does not have the task yet.')
}

export const outgoingComments = createOutbox<KeptComment>({
  kind: 'comment',
  scopeOf: ({ task_id, parent_comment_id }) => commentScope(task_id, parent_comment_id),
  mostFiles: 50,
  addressOf: ({ task_id }) => taskAddress(task_id),
  async hasArrived({ task_id, client_request_id }) {
    const same = { task_id, client_request_id }
    return (await entities.Comment.filter(same, undefined, 1, { fresh: true, staleIfError: false })).length > 0
  },
  async send({ client_request_id, task_id, parent_comment_id, bodyRich, files, channels }) {
    await sendTaskFirst(task_id)
    const draft = { client_request_id, task_id, parent_comment_id, body_rich: bodyRich, attachments: files }
    const { comment } = await createComment(draft)
    // It stands below the task before it leaves the outbox.
    publishEntityChange('Comment', 'created', comment, 'confirmed', client_request_id)
    if (channels?.length) await deliver({ task_id, comment_id: comment.id, channels })
  },
})
