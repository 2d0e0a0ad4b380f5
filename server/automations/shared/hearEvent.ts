import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import { findListeners, startRuns } from '#server/automations/runner/startRuns.ts'
import type { Happening } from '#server/automations/shared/events.ts'
import type { Changing } from '#server/core/feature.ts'

/** Lets rules hear of something that no record tells of. With `offerHeardEvents`, editors offer it. */
export async function hearEvent(c: Changing, workspace: string, type: AutomationEventType, happening: Happening) {
  if (c.caller.cause?.isQuiet) return
  const rules = await findListeners(c, workspace, [type])
  if (rules.length) await startRuns(c, workspace, [{ actor: c.caller.email, ...happening, type }], rules)
}
