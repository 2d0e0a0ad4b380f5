import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/console/functions.ts'

export const platformAdmin = callable(functions)
