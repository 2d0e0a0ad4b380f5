import { dispatchAppEvent } from '#client/core/data/changes.ts'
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
