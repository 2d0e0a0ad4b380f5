import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FieldAccess } from '#common/crm/governance/fieldAccess.ts'
import type { DraftedFamily, GrowthDraftEntry } from '#common/crm/governance/records.ts'

/** What people of a role may do with these fields from now on. `revision` is that of the role, as somebody has looked at it. */
export const saveFieldPolicy =
  change<(input: { role_id: string; revision?: string; fields: Record<string, FieldAccess> }) => RecordOf<'Role'>>()

/** Keeps changes to the configuration that are to be looked at together. */
export const saveGrowthDraft =
  change<(input: { name: string; entries: GrowthDraftEntry[] }) => RecordOf<'CrmGrowthDraft'>>()

/** What one change of a draft would come to. */
export interface GrowthEffect {
  key: string
  family: DraftedFamily
  /** How many customers or records it concerns. */
  matchingCount?: number
  /** Why it can not be published as it is. */
  problem?: { message: string; translations?: readonly [persian: string, turkish: string] }
}

/** Does all that is in a draft, says what comes of it, and takes it back. `revision` stands for what it relied on. */
export const simulateGrowthDraft =
  read<(input: { draft_id: string }) => { revision: string; effects: GrowthEffect[] }>()

/** Publishes some changes of a draft, as far as nothing has changed since that simulation. */
export const publishGrowthDraft =
  change<(input: { draft_id: string; revision: string; selected: string[] }) => RecordOf<'CrmGrowthDraft'>>()
