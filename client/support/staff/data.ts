import { emitEntityChange } from '#client/core/data/changes.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/support/staff/functions.ts'

export const {
  listSupportQueue,
  updateSupportCase,
  clearSupportCase,
  previewSupportCategory,
  changeSupportCategory,
  requestSupportAccess,
  suggestSupportReply,
  applySupportSuggestion,
  listSharedTasks,
  renameSharedTask,
  readSharedWorkspace,
  renameSharedWorkspace,
  readSupportReview,
  saveSupportReview,
  containSupportCase,
  draftSupportGuidance,
  readSupportDelivery,
  retrySupportDelivery,
  listServiceIncidents,
  linkServiceIncident,
  readSupportSettings,
  retireSupportCategory,
  createSupportCategory,
  saveSupportReplyTemplates,
  listPlatformStaff,
  appointStaff,
  changeStaffRole,
  resendStaffWelcome,
} = callable(functions)

/** A case is mirrored by a task of the staff, which may be open elsewhere. */
export const announceTask = () => emitEntityChange('Task', 'updated', null)
