import type { ReactionDetail } from '#common/chat/reactions.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** What somebody has said about a task, or in reply to such a comment. `created_by` is who. */
    Comment: {
      task_id: string
      /** The text with its mentions (common/people/mentions.ts). */
      body_rich: string
      /** The same as it reads, to be searched. */
      body_text?: string
      /** What the browser of its author calls it. The same again is the same comment. */
      client_request_id: string
      /** The comment under which this one stands in a thread. */
      parent_comment_id?: string | null
      /** Of the automation that has written it in somebody's name. */
      rule_name?: string
      attachments?: object[]
      /** As `changeReaction` keeps them (common/chat/reactions.ts). */
      reactions?: Record<string, string[]>
      reaction_details?: ReactionDetail[]
      edited_at?: string | null

      // What a comment knows of the thread under it.
      reply_count?: number
      /** Their numbers: see `lastReplyOf` (common/comments/replies.ts). */
      deleted_replies?: number[]
      last_reply_at?: string | null
      /** Who has replied, the last one first. */
      reply_emails?: string[]
    }
    /** Up to which number one person has read the replies to a comment. */
    CommentThreadVisit: { comment_id: string; task_id: string; read_count: number }
    /** A comment that one person does not want to see any more. */
    HiddenComment: { comment_id: string; task_id: string }
  }
}
