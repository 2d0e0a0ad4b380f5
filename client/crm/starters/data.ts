import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/starters/functions.ts'

export const { previewStarter, installStarter } = callable(functions)
