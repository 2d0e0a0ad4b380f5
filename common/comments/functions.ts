import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface CommentAnswer {
  comment: RecordOf<'Comment'>
}

export const createComment = change<
  (input: {
    /** Sent again with the same id, it is still one comment. */
    client_request_id: string
    task_id: string
    body_rich: string
    parent_comment_id?: string
    attachments?: object[]
  }) => CommentAnswer
>()

/** How a comment can leave the application. */
export type DeliveryChannel = 'sms' | 'email'

/** Whom a comment on the task would reach in each of these ways. */
export const getTaskUpdateDelivery = read<
  (input: { task_id: string }) => {
    channels: Record<
      DeliveryChannel,
      { /** This server can send such messages. */ configured: boolean; eligible: number }
    >
  }
>()

/** Sends one's own comment to the people of its task in these ways, once, whatever they have chosen to hear of comments. */
export const sendTaskUpdateDelivery = change<
  (input: { task_id: string; comment_id: string; channels: DeliveryChannel[] }) => {
    channels: Partial<Record<DeliveryChannel, { delivered: number; queued: number }>>
  }
>({ cooldownMs: 0 })

/** Changes one's own comment, or deletes it: for everybody, with its replies, or only for the caller (`me`). */
export const manageComment =
  change<
    (input: {
      comment_id: string
      action: 'update' | 'delete'
      body_rich?: string
      attachments?: object[]
      delete_scope?: 'me' | 'everyone'
    }) => CommentAnswer
  >()

/** The caller has read all replies to a comment. */
export const markCommentThreadRead = change<(input: { comment_id: string }) => RecordOf<'CommentThreadVisit'>>({
  cooldownMs: 0,
})

/** Joins those who react to a comment with this emoji, or takes that back. */
export const toggleCommentReaction =
  change<(input: { comment_id: string; emoji: string; isOn: boolean }) => CommentAnswer>()

/** Lets somebody follow all that lies in a task, or stop it. */
export const followSubtasks = change<(input: { task_id: string; email: string; isOn: boolean }) => object>()
