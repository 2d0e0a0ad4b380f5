/*
 * Joins the counts of task signals with the meetings of all given days, summed up, into one flat
 * set of figures.
 */
import type { ExecutiveFigures } from '#common/dashboards/deliveries/records.ts'
import type { WorkFigures } from '#common/dashboards/figures/workFigures.ts'
import { countSignals } from '#common/dashboards/figures/workRows.ts'
import type { MeetingFigures } from '#common/meetings/meetingFigures.ts'
import { planningSum } from '#common/planning/planningDays.ts'

export const executiveFigures = (work: WorkFigures, { days }: MeetingFigures): ExecutiveFigures => ({
  ...countSignals(work),
  meetings: planningSum(days.map(({ meetings }) => meetings)),
})
