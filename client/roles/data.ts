import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/roles/functions.ts'

export const { saveRole, deleteRole, saveRolePermissions, manageWorkspaceApiKeys } = callable(functions)
