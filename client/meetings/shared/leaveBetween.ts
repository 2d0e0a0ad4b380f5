import { callable } from '#client/core/data/serverFunctions.ts'
import { leaveBetween as read } from '#common/attendance/leave/functions.ts'

/** Who is away in that time: only whoever plans a meeting has to load this. */
export const { leaveBetween } = callable({ leaveBetween: read })
