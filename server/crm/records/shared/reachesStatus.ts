import type { Changed } from '#common/core/history.ts'

/**
 * Whether somebody has given a record another status. Merging closes a ticket, and undoing that opens it again, though nobody has dealt with
 * what its customer asked. Whoever opens a merged one by its status leaves what it was before.
 */
export const reachesStatus = ({ status, merged_into, status_before_merge }: Changed<'CrmRecord'>) =>
  !!status?.to && !merged_into?.to && !status_before_merge
