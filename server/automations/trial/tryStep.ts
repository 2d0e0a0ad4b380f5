import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { TriedStep } from '#common/automations/trial/functions.ts'
import { fillVariables } from '#server/automations/runner/fillVariables.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { rehearse } from '#server/core/rehearse.ts'
import { localize } from '#server/core/text/defineCopy.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

/** What a step would write in the name of this person, and what would be refused. Nothing of it stays. */
export async function tryStep(
  action: AutomationAction,
  around: Parameters<typeof fillVariables>[1],
  person: Reading,
  address: string,
): Promise<TriedStep> {
  let { params } = action
  try {
    params = await fillVariables(action, around, address)
    const step = findStep(action.type)
    const work = step && 'rehearse' in step && step.rehearse
    if (work) await rehearse(c => work(params, { c, event: around.event }), person)
    return { ...action, params }
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return { ...action, params, problem: inEachLanguage(language => localize(error.message, language)) }
  }
}
