import { useAnswer } from '#client/core/data/useAnswer.ts'
import { manageFormOffice } from '#client/forms/workflow/data.ts'

/** How the workspace routes its letters. Missing until the server has answered, and for those who do not belong there. */
export function useFormOffice(workspace_id: string) {
  const { answer: office, ...state } = useAnswer(
    () => manageFormOffice({ workspace_id }),
    ({ entity }) => entity === 'FormOffice' || entity === 'Organization',
  )
  return { office, ...state }
}
