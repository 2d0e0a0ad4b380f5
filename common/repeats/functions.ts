import type { AutomationSchedule } from '#common/automations/schedule.ts'
import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface RepeatRequest {
  taskId: string
  schedule: AutomationSchedule
  /** The rule that the person has seen, if there was one, and its version. */
  automationRuleId?: string
  version?: number
  action?: 'disable'
}

/** Says how a task repeats, or with `disable` that it does no more. */
export const manageRepeatRule = change<(input: RepeatRequest) => { rule: RecordOf<'RepeatRule'> }>()
