import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import { conditionsTooLong } from '#server/automations/errors.ts'
import { openJudge } from '#server/automations/runner/openJudge.ts'
import { startByHand } from '#server/automations/runner/runByHand.ts'
import type { Changing } from '#server/core/feature.ts'

/**
 * Runs a rule in the name and with the rights of whoever asks for it now, whoever has written it. That they may have it done has to be
 * checked before. Answers whether its conditions are met: otherwise nothing is done.
 */
export async function applyRule(
  c: Changing,
  rule: RecordOf<'AutomationRule'>,
  event: AutomationEvent,
  about: { kind: Kind; id: string },
) {
  const own = { ...rule, run_as_user_email: c.caller.email }
  const judge = await openJudge(c, c.caller.workspace, event, [own])
  const { reasons, error } = judge(own, { isFiltered: false }) ?? {}
  if (error) throw conditionsTooLong()
  if (reasons) return false
  await startByHand(c, own, 'MANUAL', event, about)
  return true
}
