import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { read } from '#common/core/functions.ts'

/** What waits for the person who asks: the open records that they own. */
export interface MyCrmFigures {
  deals: number
  /** Deals that should have been closed before today. */
  overdue: number
  tickets: number
  newLeads: number
  /** What the deals in each stage are worth, by currency. */
  stages: { stage_id: string; currency: string; count: number; amount: Decimal }[]
}

export const getMyCrmFigures = read<(input: { today: Day }) => MyCrmFigures>()
