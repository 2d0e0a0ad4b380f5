import type { ComposeContent } from '#common/email/compose/content.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** What one person writes in a mailbox. It is theirs alone, also where others share the mailbox. Once queued it is gone. */
    EmailDraft: ComposeContent & {
      connectionId: string
      /** The open composer that has saved it last, and at which attempt: so it knows its own save if the answer was lost. */
      writer: string
      turn: number
      /** How it begins. */
      snippet: string
      /** QUEUED: it is on its way out, and comes back if somebody takes that back. */
      state: 'DRAFT' | 'QUEUED'
    }
  }
}
