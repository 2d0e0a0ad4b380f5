import { callable } from '#client/core/data/serverFunctions.ts'
import * as planning from '#common/planning/functions.ts'
import * as projects from '#common/projects/functions.ts'

export const { getWorkReportScopes, getWorkReport, getPlanningReport } = callable(planning)
export const { getProjectHealth } = callable(projects)
