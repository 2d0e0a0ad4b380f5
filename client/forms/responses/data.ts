import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/forms/output/functions.ts'

export const { getFormsInbox, getFormAnswers } = callable(functions)
