import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/tasks/insight/functions.ts'

export const { getActivityFeed, getWorkloadReport } = callable(functions)
