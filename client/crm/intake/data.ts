import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/intake/functions.ts'

export const { readFormIntake, connectFormResponse } = callable(functions)
