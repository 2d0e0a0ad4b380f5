import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/planning/functions.ts'

export const { getWorkReportScopes, getWorkReport, getPlanningReport } = callable(functions)
