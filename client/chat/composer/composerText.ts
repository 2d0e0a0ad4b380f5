import { useSyncExternalStore } from 'react'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'

const listeners = new Set<() => void>()

function subscribe(listener: () => void) {
  listeners.add(listener)
  window.addEventListener('storage', listener) // another tab
  return () => {
    listeners.delete(listener)
    window.removeEventListener('storage', listener)
  }
}

/** What stands where people write, under the key of its draft. It can be open in two places at once. */
export const useComposerText = (scope: string) => useSyncExternalStore(subscribe, () => readDraft(scope))

/** Keeps it at each key stroke. */
export function writeComposerText(scope: string, text: string) {
  writeDraft(scope, text)
  for (const listener of listeners) listener()
}

/** Adds to what the person has written there, in a line of its own. */
export const addToComposer = (scope: string, added: string) =>
  writeComposerText(scope, [readDraft(scope), added].filter(Boolean).join('\n'))
