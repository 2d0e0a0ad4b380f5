import { callable } from '#client/core/data/serverFunctions.ts'
import * as planning from '#common/planning/functions.ts'

export const { getTaskChart } = callable(planning)
