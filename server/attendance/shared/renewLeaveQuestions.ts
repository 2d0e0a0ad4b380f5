import { job } from '#server/core/jobs/jobs.ts'

/** Leave waits for whoever holds a post: somebody else may by now. */
export const renewLeaveQuestions = job<{ workspace: string }>('renewLeaveQuestions')
