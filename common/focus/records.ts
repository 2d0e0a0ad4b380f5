import type { FocusAttentionDecision } from '#common/focus/focusRules.ts'
import type { FocusPolicy } from '#common/focus/policy.ts'
import type { Quoted } from '#common/inbox/records.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** Something that somebody was to hear of while they focused. Only they see it. */
    FocusNews: {
      /** The session in which it came. */
      session_id: string
      outcome: 'held' | 'allowed' | 'urgent'
      /** What has let it through. For what was urgent, what its sender says. */
      reason: FocusAttentionDecision['reason'] | (string & {})
      title: string
      message: string
      /** What stands in the message for `QUOTE`. */
      quoted?: Quoted | null
      /** The task whose name is the title. */
      task_id?: string | null
      /** Where it leads, within the application. */
      url: string
      actor_email?: string | null
      source_workspace_id?: string | null
      channel_id?: string | null
      /** The notification that stands in their inbox. Messages have none. */
      item_id?: string | null
    }
    /** Who may disturb those who focus. A workspace has one, or none as long as the usual will do. */
    FocusPolicy: FocusPolicy
  }
}
