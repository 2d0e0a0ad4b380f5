import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/crm/automations/functions.ts'

const { listRecordRuns, ...changes } = callable(functions)
export { listRecordRuns }

export const retryFollowUp = asRequest('AUTOMATION_RUN', changes.retryFollowUp)
export const resumeFollowUps = asRequest('AUTOMATION_RUN', changes.resumeFollowUps)
export const pauseFollowUps = asRequest('AUTOMATION_RUN', changes.pauseFollowUps)
export const stopFollowUps = asRequest('AUTOMATION_RUN', changes.stopFollowUps)
