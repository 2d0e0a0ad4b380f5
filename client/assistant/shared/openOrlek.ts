import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import type { AssistantContext } from '#common/assistant/runs.ts'

export interface OrlekRequest {
  /** What the request is about. */
  context: AssistantContext
  /** Words that are ready to send. */
  prompt: string
  /** Asks for a conversation by voice. */
  voice: boolean
  /** Goes on with this conversation. */
  session?: string
}

declare global {
  interface WindowEventMap {
    'ririda:orlek-open': CustomEvent<OrlekRequest>
  }
}

/** Opens the assistant beside the page. */
export const openOrlek = ({
  context = { type: 'workspace', id: null },
  prompt = '',
  voice = false,
  session,
}: Partial<OrlekRequest> = {}) => dispatchAppEvent('ririda:orlek-open', { context, prompt, voice, session })

/** What the assistant shows. */
export interface OpenOrlek extends OrlekRequest {
  session: string
  /** It was opened from within a dialog, such as a task that lies over the page. */
  isOverDialog: boolean
}

let shown: OpenOrlek | undefined
let isOpen = false
const listeners = createListeners()

function set(next: OpenOrlek | undefined, opens: boolean) {
  shown = next
  isOpen = opens
  listeners.tell()
}

export const newSession = () => `session-${crypto.randomUUID()}`

// Heard from the start: the screen itself loads after the page. Whoever opens it again goes on where they were, unless they
// have come for something else.
window.addEventListener('ririda:orlek-open', ({ detail }) => {
  const isSame = !detail.prompt && shown?.context.id === detail.context.id
  const isOverDialog = !!document.querySelector('.rd-scrim')
  set({ ...detail, isOverDialog, session: detail.session ?? (isSame ? shown!.session : newSession()) }, true)
})

export const useOpenOrlek = () => useSyncExternalStore(listeners.subscribe, () => (isOpen ? shown : undefined))
export const closeOrlek = () => set(shown && { ...shown, prompt: '', voice: false }, false)
export const openSession = (session: string) => set({ ...shown!, session, prompt: '', voice: false }, true)

registerAccountCleanup(() => set(undefined, false), { onWorkspaceSwitch: true })
