import type {
  AssistantContext,
  AssistantEvidence,
  AssistantMediaItem,
  AssistantProposal,
  ProposedAction,
} from '#common/assistant/runs.ts'
import type { Language } from '#common/core/text/language.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** A conversation of one person with the assistant, in one workspace. It is theirs alone. */
    AssistantSession: {
      /** Their first words. Empty where the assistant has begun, with what it says by itself. */
      title: string
      last_message_at: string
    }
    /** What somebody has asked, or what they were answered. The answer to "x" is "x:assistant". */
    AssistantMessage: {
      assistant_session_id: string
      role: 'user' | 'assistant'
      text: string
      /** Of a question: what the person had open. */
      context?: AssistantContext
      proposal_id?: string | null
      actions?: Pick<ProposedAction, 'type' | 'title'>[]
      evidence?: AssistantEvidence[]
      media?: AssistantMediaItem[]
      memoryChanges?: object[]
    }
    /** What the assistant would like to do for somebody. Nobody but them can let it. */
    AssistantProposal: Omit<AssistantProposal, 'id'> & {
      assistant_session_id?: string | null
      /** In which its titles are written. */
      language: Language
      /** What it was made of may be another by then. */
      expires_at: string
    }
  }
}
