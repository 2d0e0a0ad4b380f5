import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/dashboards/sources/functions.ts'

export const { getSourceChart } = callable(functions)
