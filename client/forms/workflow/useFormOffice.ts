import { useState, useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { manageFormOffice } from '#client/forms/workflow/data.ts'

/** How the workspace routes its letters. Missing until the server has answered, and for those who do not belong there. */
export function useFormOffice(workspace_id: string) {
  const [live] = useState(() =>
    createLiveAnswer(
      () => manageFormOffice({ workspace_id }),
      ({ entity }) => entity === 'FormOffice' || entity === 'Organization',
    ),
  )
  const { answer: office, error } = useSyncExternalStore(live.subscribe, live.getSnapshot)
  return { office, error, reload: live.reload }
}
