import { callable } from '#client/core/data/serverFunctions.ts'
import { getSuspendedWorkspaces as read } from '#common/platform/functions.ts'

/** Those of the person's workspaces that the platform has closed. */
export const { getSuspendedWorkspaces } = callable({ getSuspendedWorkspaces: read })
