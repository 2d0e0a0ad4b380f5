/** What has become of an item of a library without a change of its own fields. It stands among its comments. */
export const LIBRARY_EVENTS = [
  'TRASHED',
  'RESTORED',
  'LINK_CREATED',
  'LINK_REVOKED',
  'ACCESS_CHANGED',
  'ACCESS_REVOKED',
] as const
export type LibraryEvent = (typeof LIBRARY_EVENTS)[number]
