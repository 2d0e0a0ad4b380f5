import { useRef } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'

/** An id for what is about to be created. The same again gets the same, since perhaps only the answer was lost. */
export function useSubmitId(kind: string) {
  const last = useRef({ content: '', id: '' })
  return (draft: object) => {
    const content = JSON.stringify(draft)
    if (last.current.content !== content) last.current = { content, id: newClientRequestId(kind) }
    return last.current.id
  }
}
