import type { Day } from '#common/core/days.ts'
import { read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CoverageReason } from '#common/crm/operations/agreements/coverage.ts'
import type { SuccessIndicator, SuccessState } from '#common/crm/operations/success/successOf.ts'

/** How it stands with the customer of a won deal now. What leads elsewhere is there for those who may open it. */
export interface CustomerSuccess {
  observed_at: string
  /** Missing while nothing is known that speaks for or against them. */
  health?: SuccessState
  indicators: SuccessIndicator[]
  renewal?: { date: Day; timezone: string; days_until: number }
  /** With which the customer begins, and which are not done. */
  tasks: RecordOf<'Task'>[]
  services: { id: string; name: string; coverage: CoverageReason; version?: number; valid_until?: string }[]
  /** The newest open deal with them that began after this one was won. */
  expansion?: { id: string; title: string }
}

export const getCustomerSuccess = read<(input: { record_id: string }) => CustomerSuccess>()
