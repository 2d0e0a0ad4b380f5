import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/calendar/functions.ts'

export const { myWorkIntervals, workCapacity } = callable(functions)
