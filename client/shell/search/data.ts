import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/search/functions.ts'

export const { universalSearch } = callable(functions)
