import { draftKey } from '#client/core/device/drafts.ts'

/** What somebody types about a task, or in reply to a comment, and what waits there. */
export const commentScope = (taskId: string, rootId?: string) =>
  draftKey('comment', taskId, ...(rootId ? [rootId] : []))
