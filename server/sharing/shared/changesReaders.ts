import type { Followed } from '#server/core/feature.ts'

/** Whether a place, or what lies in one, is there for others than before, or lies elsewhere. */
export function changesReaders({
  action,
  parents,
  changed,
}: Pick<Followed, 'action' | 'parents'> & { changed: object }) {
  const { is_private, member_emails, denied_member_emails } = changed as Partial<Record<string, unknown>>
  return action === 'updated' && !!(is_private || member_emails || denied_member_emails || parents.length > 1)
}
