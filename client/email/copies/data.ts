import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/email/copies/functions.ts'

export const { checkSubmittedLocation, copySentMail, operateSubmittedLocation } = callable(functions)
