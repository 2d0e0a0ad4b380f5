import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/workspaces/functions.ts'

const server = callable(functions)
export const { updateTeam, deleteTeam } = server
export const createTeam = asRequest('TEAM', server.createTeam, ({ name }) => ({ name }))
