import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import { evaluateConditions, findHidden } from '#common/automations/model/evaluateConditions.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import { factsOfEvent } from '#common/automations/model/factsOfEvent.ts'
import { passesFilters } from '#common/automations/model/passesFilters.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { othersTooLong } from '#server/automations/errors.ts'
import { openPeople } from '#server/automations/runner/openPersonOf.ts'
import { readFacts } from '#server/automations/runner/readFacts.ts'
import type { RunState } from '#server/automations/runner/runState.ts'
import { asksPersonally, readPersonalFacts } from '#server/automations/shared/facts.ts'
import { judgeWithin } from '#server/automations/shared/judgeWithin.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { report } from '#server/core/report.ts'

type Rule = RecordOf<'AutomationRule'>

/** So long one change may be judged in all, whatever people have written into their rules. */
const MOST_MS = 250

/** Says of rules why they do nothing about an event, or fail, if so. Nothing: the event is none of those that they listen to. */
export async function openJudge(
  c: Changing,
  workspace: string,
  event: AutomationEvent,
  rules: Rule[],
  account?: string,
) {
  const conditions = rules.map(({ conditions_json }) => conditions_json)
  const facts = await readFacts(c, workspace, {
    event,
    task: event.context.task_id,
    conditions,
    fields: ['status', event.type === 'task.priority_changed' ? 'priority' : []].flat(),
    customFields: rules.map(({ trigger_json }) => trigger_json.filtersJson.fieldKey),
    account,
  })
  const findPerson = openPeople(c, workspace)
  const personal = new Map<string, Partial<ConditionFacts>>()
  for (const [email, own] of groupBy(rules, rule => rule.run_as_user_email)) {
    const asked = own.map(({ conditions_json }) => conditions_json)
    if (asksPersonally(asked)) personal.set(email, await readPersonalFacts(event, asked, await findPerson(email)))
  }
  let spent = 0
  return (
    { id, run_as_user_email: me, trigger_json, conditions_json }: Rule,
    { isFiltered = true } = {},
  ): Pick<RunState, 'reasons' | 'unseen' | 'error'> | undefined => {
    const start = performance.now()
    try {
      if (spent > MOST_MS) throw othersTooLong()
      if (isFiltered && !passesFilters(trigger_json, event, facts)) return
      const known = factsOfEvent({ ...facts, ...personal.get(me), me })
      if (!judgeWithin(workspace, id, budget => evaluateConditions(conditions_json, known, budget))) {
        const field = findHidden(conditions_json, known)
        return { reasons: ['Conditions do not match'], ...(field && { unseen: { person: me, field } }) }
      }
    } catch (error) {
      if (error instanceof Refusal) return { error: error.message }
      // Whoever has changed something does not answer for what rules make of it.
      report(`The conditions of the rule ${id} can not be judged:`, error)
      return { reasons: ['The conditions can not be judged.'] }
    } finally {
      spent += performance.now() - start
    }
    return {}
  }
}
