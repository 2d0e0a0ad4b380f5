import type { SearchResult } from '#common/search/results.ts'

/** The work that can belong to a lead, deal, ticket or quotation. Each kind says by `found` how one is called and where it is shown. */
export const LINKED_KINDS = [
  'Task',
  'Meeting',
  'Doc',
  'Form',
  'ScreenClip',
  'ChatChannel',
  'RemoteSession',
  'DocumentEntry',
  'FormResponse',
] as const
export type LinkedKind = (typeof LINKED_KINDS)[number]

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * Work that belongs to a record of the CRM. Nobody reads these as they are: only those who may open both ends are told of one, by the
     * functions beside this. Of a connection that was taken away, `past` is what a timeline tells: that it was MADE, and REMOVED.
     */
    CrmLink: {
      record_id: string
      source_entity: LinkedKind
      source_id: string
      past?: 'MADE' | 'REMOVED' | null
      /** Of a response to a form: the `content_revision` that somebody has connected. */
      source_revision?: number | null
      /** The task is to win back a customer: for what it was made (`NewWork`). */
      recovers?: string | null
    }
  }
}

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    /** Somebody has connected this work with a record, or takes that back. */
    RESOURCE_LINKED: { resource: SearchResult }
    RESOURCE_UNLINKED: { resource: SearchResult }
  }
}
