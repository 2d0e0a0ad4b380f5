import { z } from 'zod'
import * as functions from '#common/automations/time/functions.ts'
import { pauseUntil, planSchedules, runSchedule, skipNext, startScheduled } from '#server/automations/time/schedules.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

const seen = { rule_id: id, base: id }

export default feature(functions, f => {
  f.follow('AutomationRule', planSchedules)
  f.job(runSchedule, startScheduled)
  f.function('skipNextAutomationRun', { input: seen, access: member }, skipNext)
  f.function(
    'pauseAutomationUntil',
    { input: { ...seen, until: z.iso.datetime().nullable() }, access: member },
    pauseUntil,
  )
})
