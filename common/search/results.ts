/** Under which heading a search shows what it has found, in the order of the headings. */
export const SEARCH_RESULT_KINDS = [
  'task',
  'task_content',
  'message',
  'channel',
  'interaction',
  'interaction_task',
  'interaction_message',
  'doc',
  'document',
  'crm_customer',
  'crm_record',
  'crm_item',
  'person',
  'location',
  'room',
  'room_message',
  'canvas',
  'form',
  'form_response',
  'dashboard',
  'meeting',
  'event',
  'team',
  'view',
  'custom_field',
  'clip',
  'other',
] as const
export type SearchResultKind = (typeof SEARCH_RESULT_KINDS)[number]

/** What a kind of record says of one that was found: how it is called, and the ids that lead to it. */
export interface Found {
  kind: SearchResultKind
  title: string
  /** Of a task. */
  status?: string | null
  /** Whose name stands beside it, such as its customer's, if not that of what it lies in. */
  belongs_to?: string | null
  /** By whose name it goes, if that is no longer its own. */
  named_by?: string | null
  /** Who has said it, by e-mail. A result has their name. */
  author?: string | null
  /** Whose it is, or who takes part, by e-mail. */
  people?: readonly string[] | null
  /** A day or an instant: by when it is to be done, or when it begins. */
  due?: string | null
  task_id?: string | null
  list_id?: string | null
  comment_id?: string | null
  root_comment_id?: string | null
  channel_id?: string | null
  message_id?: string | null
  root_message_id?: string | null
  thread_id?: string | null
  interaction_id?: string | null
  container_id?: string | null
  doc_id?: string | null
  record_kind?: string | null
  /** Of what stands on a deal, a ticket or the like. */
  record_id?: string | null
  email?: string | null
  room_id?: string | null
  space_id?: string | null
  clip_id?: string | null
  /** It has no place of its own: this leads to it, and to what lies in it. */
  shown_in?: { kind: SearchResultKind; entity: string; entity_id: string }
}

export interface SearchResult extends Found {
  entity: string
  entity_id: string
  workspace_id: string | null
  /** The passage in which the words stand, if that is not the title. */
  snippet?: string
  /** What it lies in, such as the list of a task. */
  scope?: string
  created_date?: string
}
