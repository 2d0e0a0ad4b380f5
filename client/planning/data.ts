import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import type { InputOf } from '#common/core/functions.ts'
import * as planning from '#common/planning/functions.ts'
import * as projects from '#common/projects/functions.ts'

const calls = callable(projects)
export const { getWorkReportScopes, getWorkReport, getPlanningReport } = callable(planning)
export const { getProjectHealth } = calls

export async function saveProjectBudget(request: InputOf<typeof projects.saveProjectBudget>) {
  const budget = await calls.saveProjectBudget(request)
  publishEntityChange('ProjectBudget', 'updated', budget, 'confirmed', newClientRequestId('budget'))
}
