import { entities } from '#client/core/data/entities.ts'
import { clipShares, maintenance } from '#client/core/data/publicReads.ts'
import { invoke } from '#client/core/data/serverFunctions.ts'
import { taskFunctions } from '#client/core/data/taskFunctions.ts'
import { workspace, workspaces } from '#client/core/data/workspaces.ts'
import { integrations } from '#client/core/files/uploads.ts'
import { appLogs } from '#client/core/services/appLogs.ts'
import { assistant } from '#client/core/services/assistant.ts'
import { calendar } from '#client/core/services/calendar.ts'
import { conflicts } from '#client/core/services/conflicts.ts'
import { customFields } from '#client/core/services/customFields.ts'
import { hierarchy } from '#client/core/services/hierarchy.ts'
import { interactions } from '#client/core/services/interactions.ts'
import { platformAdmin } from '#client/core/services/platformAdmin.ts'
import { publicMeetings } from '#client/core/services/publicMeetings.ts'
import { rooms } from '#client/core/services/rooms.ts'
import { spaceSharing } from '#client/core/services/spaceSharing.ts'
import { taskAccess } from '#client/core/services/taskAccess.ts'
import { trash } from '#client/core/services/trash.ts'
import { workspaceInvites } from '#client/core/services/workspaceInvites.ts'
import { authService } from '#client/core/session/authService.ts'
import { moveTask } from '#client/core/tasks/taskWrites.ts'

/** All that a feature's data.ts can ask of the server. Screens read through useRecord and useRecords. */
export const apiClient = {
  auth: authService,
  entities,
  /** The same with the same rights: over HTTP nobody has more than their own. */
  asServiceRole: entities,
  functions: { invoke, ...taskFunctions },
  workspace: { ...workspace, ...hierarchy, moveTask },
  workspaces,
  workspaceInvites,
  spaceSharing,
  taskAccess,
  customFields,
  interactions,
  calendar,
  publicMeetings,
  rooms,
  assistant,
  platformAdmin,
  conflicts,
  trash,
  appLogs,
  maintenance,
  clipShares,
  integrations,
}
