import { callable } from '#client/core/data/serverFunctions.ts'
import { trash } from '#client/core/services/trash.ts'
import * as functions from '#common/trash/functions.ts'

export const { restore: restoreItem, permanentlyDelete: deleteForever, clear: clearTrash } = trash
export const { setTrashRetention } = callable(functions)
