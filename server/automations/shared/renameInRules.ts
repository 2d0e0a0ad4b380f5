import { eventOf } from '#common/automations/catalogue/events.ts'
import type { RecordOf } from '#common/core/records.ts'
import { renameInRuns } from '#server/automations/queries.ts'
import { MOST_RULES } from '#server/automations/shared/ruleQuota.ts'
import type { Changing } from '#server/core/feature.ts'

type Rule = RecordOf<'AutomationRule'>

/** Lets rules, packs of them, and what they wait for, go by another record from now on where they name one that goes, such as a stage of deals. */
export async function renameInRules(c: Changing, from: string, to: string) {
  const rules = await c.asSystem.list('AutomationRule', { limit: MOST_RULES })
  const ids = rules.map(({ id }) => id)
  renameInRuns(c.queries, ids, from, to)
  for (const rule of rules) {
    const { trigger_json, conditions_json, actions_json, draft_json } = rule
    const named = JSON.stringify({ trigger_json, conditions_json, actions_json, draft_json })
    if (!named.includes(`"${from}"`)) continue
    const next = JSON.parse(named.replaceAll(`"${from}"`, `"${to}"`)) as Partial<Rule>
    const { oneFor } = eventOf(rule.event) ?? {}
    const isTaken = rules.some(
      ({ id, event, trigger_json: { filtersJson } }) =>
        id !== rule.id && event === rule.event && filtersJson[oneFor!] === to,
    )
    if (!oneFor || !isTaken) await c.asSystem.update('AutomationRule', rule.id, next)
  }
  for (const { id, rules: kept } of await c.asSystem.list('AutomationPack', { limit: MOST_RULES })) {
    const named = JSON.stringify(kept)
    if (named.includes(`"${from}"`))
      await c.asSystem.update('AutomationPack', id, { rules: JSON.parse(named.replaceAll(`"${from}"`, `"${to}"`)) })
  }
}
