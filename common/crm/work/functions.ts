import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { read } from '#common/core/functions.ts'

/** What waits for the person who asks: the open records that they own. */
export interface MyCrmFigures {
  deals: number
  /** Deals that should have been closed before today. */
  overdue: number
  tickets: number
  /** What is late was late then. It is counted again when a deadline ends. */
  counted_at: string
  /** Tickets that should have been answered or resolved by then. */
  lateAnswers: number
  /** By when tickets are to be answered or resolved, and new leads answered: the first 200 of these deadlines, in their order. */
  deadlines: { record_id: string; due_at: string }[]
  newLeads: number
  /** What the deals in each stage are worth, by currency. */
  stages: { stage_id: string; currency: string; count: number; amount: Decimal }[]
}

export const getMyCrmFigures = read<(input: { today: Day }) => MyCrmFigures>()
