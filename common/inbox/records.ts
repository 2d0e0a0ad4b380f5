import type { Language } from '#common/core/text/language.ts'
import type { TextPart } from '#common/core/text/textPart.ts'
import type { InboxItemStatus } from '#common/inbox/status.ts'
import type { NotificationEvent } from '#common/notifications/settings.ts'

/** Where words stand that are nobody's but their author's. */
export interface Quoted {
  entity:
    | 'ChatMessage'
    | 'Comment'
    | 'CrmConversation'
    | 'CrmCustomer'
    | 'CrmKnowledge'
    | 'CrmRecord'
    | 'CrmServiceAccount'
    | 'FormResponse'
    | 'RetrievedMessage'
    | 'Task'
  id: string
  /** Only this part of its text, as long as it stays as it is. */
  part?: TextPart | null
}

/** What news names and quotes, for as long as it waits to be told. */
export interface Subject {
  /** What stands in its message for `QUOTE`. */
  quoted?: Quoted
  /** The task whose name is its title. */
  task?: string
  /** Where both lie, if they do in one. */
  workspace?: string
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Something that a person was told, for them alone. */
    InboxItem: {
      /** What it tells of, such as TASK_ASSIGNED. */
      type: string
      /** As what people choose whether they hear of it. */
      event?: NotificationEvent
      status: InboxItemStatus
      /** It asks for a decision that nobody has made yet, also once it is read. */
      awaits_decision?: boolean
      /** When the last of it happened. */
      told_at: string
      snoozed_until?: string | null
      /** In the language that its reader had then. */
      title: string
      message: string
      /** What stands in the `message` for `QUOTE`: its reader sees that as it is now, and only while they may read it. */
      quoted?: Quoted | null
      /** The same in each language, where this application says it. */
      words?: { title?: Record<Language, string>; message?: Record<Language, string> } | null
      /** The workspace that it tells of. The person finds it wherever they are. */
      source_workspace_id?: string | null
      /** That of the partner in which it has happened, if it was there. */
      partner_workspace_id?: string | null
      /** Where a click leads, within the application. */
      url?: string | null
      /** While it is unread, what comes with the same key joins it. */
      group_key?: string | null
      update_count?: number
      actor_email?: string | null
      task_id?: string | null
      channel_id?: string | null
      space_id?: string | null
      /** What its kind adds, for those who show it. */
      metadata?: Record<string, unknown> | null
    }
  }
}
