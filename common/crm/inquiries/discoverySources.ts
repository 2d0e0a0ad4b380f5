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
] as const
export type DiscoverySource = (typeof DISCOVERY_SOURCES)[number]
