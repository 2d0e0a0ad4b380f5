import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/documents/docs/functions.ts'
import { readRegistration as read } from '#common/office/functions.ts'

export const { addDocComment, createDoc, decideDocApproval, linkDocToTask, requestDocApproval, updateDoc } = callable(
  functions,
  {
    updateDoc: {
      plan: ({ doc_id, title, body_rich }) => ({
        entity: 'Doc',
        action: 'updated',
        id: doc_id,
        patch: { ...(title !== undefined && { title }), ...(body_rich !== undefined && { body_rich }) },
        recordIn: ({ doc }) => doc,
      }),
    },
  },
)

export const { readRegistration } = callable({ readRegistration: read })
