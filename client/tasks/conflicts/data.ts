import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/conflicts/functions.ts'

export const { reviewConflict, resolveConflict, resolveAlikeConflicts } = callable(functions)
