import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/people/functions.ts'

export const { getUserPresence } = callable(functions)
