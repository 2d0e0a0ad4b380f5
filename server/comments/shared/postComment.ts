import type { createComment } from '#common/comments/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { writeComment } from '#server/comments/writeComments.ts'
import type { Changing } from '#server/core/feature.ts'

/** Comments on a task in the name of the caller, if they may do that. */
export const postComment = async (c: Changing, comment: InputOf<typeof createComment>) =>
  (await writeComment(comment, c)).comment
