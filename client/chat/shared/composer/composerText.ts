import { useEffect, useState } from 'react'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'

const fields = new Set<(scope: string) => void>()

/** The text in one place where people write, and how it changes. It is kept at each key stroke. */
export function useComposerText(scope: string) {
  const [text, setText] = useState(() => readDraft(scope))
  useEffect(() => {
    const follow = (changed: string) => {
      if (changed === scope) setText(readDraft(scope))
    }
    fields.add(follow)
    return () => void fields.delete(follow)
  }, [scope])
  function write(next: string) {
    setText(next)
    writeDraft(scope, next)
  }
  return [text, write] as const
}

/** Changes what stands in such a place from elsewhere, whether it is open or not. */
export function changeComposerText(scope: string, change: (text: string) => string) {
  writeDraft(scope, change(readDraft(scope)))
  for (const follow of fields) follow(scope)
}

/** Adds to what the person has written there, in a line of its own. */
export const addToComposer = (scope: string, added: string) =>
  changeComposerText(scope, text => [text, added].filter(Boolean).join('\n'))
