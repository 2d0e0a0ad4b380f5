import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getFormResponse } from '#client/forms/workflow/data.ts'

const parts = ['FormAssignment', 'FormApproval', 'FormResponseRevision']

/** A response with its way through people, kept up to date while a screen shows it. `responseId` stays the one it began with. */
export function useFormResponse(responseId: string) {
  const { answer: details, ...state } = useAnswer(
    () => getFormResponse({ responseId, __fresh: true }),
    ({ entity, id }) => parts.includes(entity) || (entity === 'FormResponse' && id === responseId),
  )
  return { details, ...state }
}
