import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/inbox/functions.ts'

export const { manageInboxItem } = callable(functions)
