import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/forms/submissions/functions.ts'

export const { getFormForSubmission, submitFormResponse, getPublicForm, submitFormResponsePublic } = callable(functions)
