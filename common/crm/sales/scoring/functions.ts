import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { ScoringResult, ScoringRule } from '#common/crm/sales/scoring/records.ts'

export const saveScoringRule = change<(input: SavedDefinition<'CrmScoringRule'>) => RecordOf<'CrmScoringRule'>>()

/** Works out what a lead is worth by the newest version of a rule, and keeps that. */
export const evaluateLead =
  change<(input: { record_id: string; revision?: string; definition_id: string }) => { evaluation_id: string }>()

export interface ScoringEvaluation {
  id: string
  created_date: string
  /** Of the lead that was evaluated. */
  recordRevision: string
  definition_id: string
  ruleVersion: number
  /** The rule as it was, with its name of today. */
  rule: ScoringRule & { name: string }
  /** It still says what a new evaluation would. */
  current: boolean
  /** Missing for whoever may not see all that the rule asks for. */
  result?: ScoringResult
}

/** All evaluations of a lead, the newest first. */
export const readLeadScores = read<(input: { record_id: string; after?: string | null }) => Page<ScoringEvaluation>>()

/** Gives the lead to the owner whom an evaluation recommends, once somebody has looked at it. */
export const applyLeadRoute =
  change<
    (input: { record_id: string; revision?: string; evaluation_id: string; reviewed: true }) => { record_id: string }
  >()
