import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { LeadDistribution } from '#common/crm/sales/distribution/records.ts'

/** The first one has no revision. */
export const saveLeadDistribution =
  change<(input: LeadDistribution & { revision?: string }) => RecordOf<'CrmLeadDistribution'>>()
