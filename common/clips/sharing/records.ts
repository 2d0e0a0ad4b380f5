/** Where clips go: into a conversation, an answer there, onto a task, or into what people say about one. */
export const clipShareModes = ['chat', 'reply', 'task', 'activity'] as const
export type ClipShareMode = (typeof clipShareModes)[number]

/** What the server notes of a clip or a folder that somebody has shared. */
export interface SharingMarks {
  /** Each once, however often. */
  shared_targets?: ClipShareMode[]
  last_shared_mode?: ClipShareMode | null
  last_shared_at?: string | null
  /** How many people have made a link that opens it to everybody. */
  link_count?: number
}
