import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/forms/workflow/functions.ts'

export const {
  getFormResponse,
  getFormWork,
  referFormResponse,
  bulkReferFormResponses,
  completeFormReferral,
  completeFormField,
  reviseFormResponse,
  decideFormApproval,
  assignFormResponseField,
  inviteExternalFormSigner,
  manageFormOffice,
} = callable(functions)
