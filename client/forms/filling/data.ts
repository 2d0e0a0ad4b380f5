import { type CallControls, callable } from '#client/core/data/serverFunctions.ts'
import { request } from '#client/core/http/httpClient.ts'
import * as functions from '#common/forms/submissions/functions.ts'
import type { SigningContext } from '#common/forms/submissions/functions.ts'
import type { CompletedField } from '#common/forms/workflow/functions.ts'

export const { getFormForSubmission, submitFormResponse, getPublicForm, grantFormFiles, submitFormResponsePublic } =
  callable(functions)

const signingPath = (token: string) => `/forms-office/sign/${encodeURIComponent(token)}`

export const getFormToSign = async (token: string) =>
  (await request<{ data: SigningContext }>('GET', signingPath(token))).data

export const signForm = (
  token: string,
  { __request: requestName, ...input }: CompletedField & Pick<CallControls, '__request'>,
) => request<object>('POST', signingPath(token), input, undefined, { requestName })
