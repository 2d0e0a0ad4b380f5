import type { pressFieldButton } from '#common/automations/runs/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { buttonWithoutRule } from '#server/automations/errors.ts'
import { readSteered } from '#server/automations/rules/saveRule.ts'
import { startByHand } from '#server/automations/runner/runByHand.ts'
import { isInScope } from '#server/automations/runner/startRuns.ts'
import { taskContext } from '#server/automations/shared/taskContext.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { readTaskFields } from '#server/fields/shared/readTaskFields.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

/** Runs the rule of a button, for everybody who may fill in the fields of the task. */
export async function pressButton({ task_id, field_id }: InputOf<typeof pressFieldButton>, c: Changing) {
  const task = await c.get('Task', task_id)
  if (!taskCapabilities(task, await standingOn(c, task_id)).canEditFieldValues) throw forbidden()
  const field = (await readTaskFields({ task_id }, c)).find(({ id }) => id === field_id)
  if (field?.field_type !== 'button') throw wrongInput('The task has no such field.')
  const id = field.config?.rule_id
  const [rule] = id ? await c.asSystem.list('AutomationRule', { query: { id } }) : []
  const context = taskContext(task)
  if (rule?.event !== 'manual.requested' || !rule.is_active || !isInScope(rule, context)) throw buttonWithoutRule()
  const event = { type: rule.event, actor: c.caller.email, context } as const
  return startByHand(c, rule, 'MANUAL', event, { kind: 'Task', id: task_id })
}

/**
 * Whoever makes a button lets everybody run its rule: they have to be allowed to do so themselves, or take the button from where it
 * is already.
 */
export async function checkButtons(changes: Followed<'CustomField'>[], c: Changing) {
  for (const { id, action, changed } of changes) {
    if (action === 'deleted' || (action === 'updated' && !changed.config && !changed.field_type)) continue
    const fields = await c.list('CustomField', { query: { field_type: 'button' }, limit: 2000 })
    const rule = fields.find(field => field.id === id)?.config?.rule_id
    const isKnown = fields.some(field => field.id !== id && field.config?.rule_id === rule)
    if (rule && !isKnown) await readSteered(c, rule)
  }
}
