import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/attendance/functions.ts'

/** Who is there, and all that people say of their own work. */
export const wellbeingApi = callable(functions)
