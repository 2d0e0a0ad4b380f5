import { useState, useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getFormResponse } from '#client/forms/workflow/data.ts'

const parts = ['FormAssignment', 'FormApproval', 'FormResponseRevision']

/** A response with its way through people, kept up to date while a screen shows it. `responseId` stays the one it began with. */
export function useFormResponse(responseId: string) {
  const [live] = useState(() =>
    createLiveAnswer(
      () => getFormResponse({ responseId, __fresh: true }),
      ({ entity, id }) => parts.includes(entity) || (entity === 'FormResponse' && id === responseId),
    ),
  )
  const { answer: details, error } = useSyncExternalStore(live.subscribe, live.getSnapshot)
  return { details, error, reload: live.reload }
}
