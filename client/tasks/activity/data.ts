import { invalidateAfterWrite } from '#client/core/data/readInvalidation.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/comments/functions.ts'
import * as sharing from '#common/sharing/functions.ts'

const recordIn = ({ comment }: functions.CommentAnswer) => comment
const invalidate = () => invalidateAfterWrite('Comment')

export const {
  createComment,
  manageComment,
  toggleCommentReaction,
  followSubtasks,
  markCommentThreadRead,
  getTaskUpdateDelivery,
  sendTaskUpdateDelivery,
} = callable(functions, {
  createComment: { invalidate },
  manageComment: {
    invalidate,
    plan: ({ comment_id: id, action, delete_scope, body_rich, attachments }) => {
      if (action === 'update')
        return {
          entity: 'Comment',
          action: 'updated',
          id,
          patch: { body_rich, ...(attachments && { attachments }) },
          recordIn,
        }
      if (delete_scope === 'everyone') return { entity: 'Comment', action: 'deleted', id }
    },
  },
  markCommentThreadRead: { invalidate },
  sendTaskUpdateDelivery: { invalidate: () => {} },
  toggleCommentReaction: {
    invalidate,
    // useReactions shows it at once.
    plan: ({ comment_id: id }) => ({ entity: 'Comment', action: 'updated', id, patch: {}, recordIn }),
  },
})

export const { shareWith } = callable(sharing)
