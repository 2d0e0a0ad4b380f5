import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/workspaces/functions.ts'

export const { createTeam, updateTeam, deleteTeam } = callable(functions)
