/** In which sorts of records people look for words, in the order in which they find them. */
export const DISCOVERY_SOURCES = [
  'CrmCustomer',
  'CrmRecord',
  'CrmNote',
  'Task',
  'Doc',
  'Comment',
  'DocComment',
  'Meeting',
  'ChatMessage',
  'CallTranscript',
] as const

/** Among what somebody can look alone: also among tasks, by the names of their files. */
export const DISCOVERY_CHOICES = [...DISCOVERY_SOURCES, 'TaskFile'] as const
export type DiscoverySource = (typeof DISCOVERY_CHOICES)[number]
