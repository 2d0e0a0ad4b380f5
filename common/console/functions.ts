import { read } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'

/** Something that somebody who runs the platform has done. */
export interface AuditEntry {
  id: string
  action: string
  summary: string
  /** What the summary says in Persian and Turkish. */
  translations?: readonly [persian: string, turkish: string]
  actorEmail: string
  targetType: string
  targetId: string
  targetName: string
  createdAt: string
  changes: Record<string, unknown>
}

/** All that those who run the platform have done, the latest first. */
export const getAudit = read<(input: { text?: string; after?: string | null }) => Page<AuditEntry>>({
  isAccountWide: true,
  staleIfError: false,
})
