import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/forms/definitions/functions.ts'

export const { saveForm, publishForm, getFormAccessSummary } = callable(functions)
