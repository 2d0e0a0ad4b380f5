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

const additions = new Map<string, number>()

/** Adds to what the person has written there, in a line of its own. Where it is open, they go on writing. */
export function addToComposer(scope: string, added: string) {
  additions.set(scope, (additions.get(scope) ?? 0) + 1)
  writeComposerText(scope, [readDraft(scope), added].filter(Boolean).join('\n'))
}

/** How often something was added there. */
export const useComposerAdditions = (scope: string) => useSyncExternalStore(subscribe, () => additions.get(scope) ?? 0)
