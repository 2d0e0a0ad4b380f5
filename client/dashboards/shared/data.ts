import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/dashboards/saved/functions.ts'

export const { createDashboard, deleteDashboard } = callable(functions)
