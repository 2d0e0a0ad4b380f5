import { callable } from '#client/core/data/serverFunctions.ts'
import { generateFormResponseOutput as generate } from '#common/forms/output/functions.ts'
import * as functions from '#common/forms/workflow/functions.ts'

export const {
  getFormResponse,
  getFormWork,
  createFormTask,
  referFormResponse,
  bulkReferFormResponses,
  completeFormReferral,
  completeFormField,
  reviseFormResponse,
  decideFormApproval,
  assignFormResponseField,
  inviteExternalFormSigner,
  askForPaymentAgain,
  manageFormOffice,
} = callable(functions)

export const { generateFormResponseOutput } = callable({ generateFormResponseOutput: generate })
