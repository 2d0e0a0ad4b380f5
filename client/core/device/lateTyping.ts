import { useEffect, useEffectEvent, useState } from 'react'
import { readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { type Departure, registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

/** Right after somebody has signed in, a page may begin more than once until all is known about them. */
const SETTLING_MS = 5000

/** What stood in a form when the session ended by itself, for whoever opens it next: see `useLateTyping`. */
export function useLeftTyping<Typed extends object>(key: string) {
  const [kept] = useState(() => readDraft(key))
  useEffect(() => {
    if (kept) setTimeout(() => readDraft(key) === kept && removeDraft(key), SETTLING_MS)
  }, [key, kept])
  const [left] = useState((): Typed | undefined => {
    try {
      return JSON.parse(kept || 'null') ?? undefined
    } catch {
      return undefined
    }
  })
  return left
}

/** Keeps what is typed in a form, and saved nowhere yet, if the session ends by itself. Whoever leaves the form gives it up. */
export function useLateTyping(key: string, typed: object | false | undefined) {
  const keep = useEffectEvent(({ byChoice }: Departure) => {
    if (!byChoice && typed) writeDraft(key, JSON.stringify(typed))
  })
  useEffect(() => registerAccountCleanup(left => keep(left)), [])
}
