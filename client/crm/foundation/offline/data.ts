/*
 * Turns the shared offline definitions into functions that client code can call.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/foundation/offline/functions.ts'

export const { prepareOfflinePack, getOfflinePack, syncOfflineEdit } = callable(functions)
