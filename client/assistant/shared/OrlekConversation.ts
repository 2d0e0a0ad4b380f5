import type { AssistantContext, AssistantProposal, AssistantRun } from '#common/assistant/runs.ts'

/** What the screen of the assistant tells those who put something into it: see the README of this feature. */
export interface OrlekConversation {
  workspaceId: string
  /** The conversation that is open. What is stored in it shows at once. */
  sessionId: string
  /** What it is about. */
  context: AssistantContext
  /** Somebody has asked for a conversation by voice. */
  wantsVoice: boolean
  /** Asks something here, and answers what came of it, or nothing if that has failed: the screen says why. */
  ask: (text: string, surface?: 'text' | 'voice') => Promise<AssistantRun | undefined>
  /** Adds an answer that nobody has stored, such as a report, or shows its newer form. */
  show: (run: AssistantRun) => void
  /** The last proposal that was confirmed by a press. */
  confirmed?: AssistantProposal
}
