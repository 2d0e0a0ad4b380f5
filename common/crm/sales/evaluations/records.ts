/**
 * What people have worked out of records before they decide, each with what comes of it. A feature adds its own:
 *
 *     declare module '#common/crm/sales/evaluations/records.ts' {
 *       interface EvaluationResults {
 *         WEATHER: { isDry: boolean }
 *       }
 *     }
 */
// oxlint-disable-next-line typescript/no-empty-object-type -- the features fill it
export interface EvaluationResults {}
export type EvaluationSort = keyof EvaluationResults

/** What was worked out of a record at one time, by one version of a rule. It stays as it is. */
export interface Evaluation<Sort extends EvaluationSort = EvaluationSort> {
  sort: Sort
  record_id: string
  definition_id: string
  version: number
  /** The record as it was. */
  record_revision: string
  /** A hash of all that it relied on: while that is the same, it still holds. */
  relied_on: string
  /** Then it does not hold in any case. */
  expires_at?: string | null
  result: EvaluationResults[Sort]
}

declare module '#common/core/records.ts' {
  interface Records {
    CrmEvaluation: Evaluation
  }
}
