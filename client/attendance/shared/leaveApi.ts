/*
 * Passes the shared leave functions through callable once and exports the results under their own
 * names.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/attendance/leave/functions.ts'

export const {
  amendLeaveRequest,
  approveLeaveRequest,
  cancelLeaveRequest,
  leaveBetween,
  leaveRecords,
  leaveRequest,
  leaveRequests,
  rejectLeaveRequest,
  setLeave,
} = callable(functions)
