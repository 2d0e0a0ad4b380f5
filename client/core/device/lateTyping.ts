import { useEffect, useEffectEvent, useState } from 'react'
import { readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { type Departure, registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

/** What stood in a form when the session ended by itself: see `useLateTyping`. It is there once, for whoever opens the form next. */
export function useLeftTyping<Typed extends object>(key: string) {
  const [left] = useState((): Typed | undefined => {
    try {
      return JSON.parse(readDraft(key) || 'null') ?? undefined
    } catch {
      return undefined
    }
  })
  useEffect(() => removeDraft(key), [key])
  return left
}

/** Keeps what is typed in a form, and saved nowhere yet, if the session ends by itself. Whoever leaves the form gives it up. */
export function useLateTyping(key: string, typed: object | false | undefined) {
  const keep = useEffectEvent(({ byChoice }: Departure) => {
    if (!byChoice && typed) writeDraft(key, JSON.stringify(typed))
  })
  useEffect(() => registerAccountCleanup(left => keep(left)), [])
}
