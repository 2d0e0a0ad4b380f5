import type { SharingMarks } from '#common/clips/sharing/records.ts'

/** Where a clip has gone, if one word is to say so. */
export function clipShareBadge({ shared_targets = [], last_shared_mode }: SharingMarks) {
  const marks = [last_shared_mode, ...shared_targets]
  if (marks.includes('activity')) return 'activity'
  if (marks.includes('task')) return 'task'
  return marks.some(Boolean) ? 'chat' : undefined
}
