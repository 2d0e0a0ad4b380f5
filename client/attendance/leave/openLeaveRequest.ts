import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { ShownLeave } from '#common/attendance/leave/functions.ts'

/** Asks for leave, or for something else instead of what was asked for before. */
export const openLeaveRequest = createDialog<{ amended?: ShownLeave }>(
  () => import('#client/attendance/leave/LeaveRequestDialog.tsx'),
)
