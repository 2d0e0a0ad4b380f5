/*
 * Makes the server functions for connected work callable here, together with recoveryTask, renamed
 * to readRecovery.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import { recoveryTask } from '#common/crm/links/functions.ts'
import * as functions from '#common/crm/records/work/functions.ts'

export const { createConnectedWork, recoveryTask: readRecovery } = callable({ ...functions, recoveryTask })
