import type { ActionResult, AutomationRun } from '#common/automations/model/run.ts'
import type { RunTranslations } from '#common/automations/runs/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { Kind } from '#common/core/records.ts'
import { readRuns, type RunRow } from '#server/automations/queries.ts'
import { failed } from '#server/automations/runner/endRun.ts'
import type { About } from '#server/automations/shared/events.ts'
import type { Reading } from '#server/core/feature.ts'
import { translationsOf } from '#server/core/text/defineCopy.ts'

const kindOf: { [type: string]: Kind | undefined } = {
  task: 'Task',
  comment: 'Comment',
  message: 'ChatMessage',
  form: 'Form',
  response: 'FormResponse',
  doc: 'Doc',
  clip: 'ScreenClip',
  reminder: 'Reminder',
  crm_record: 'CrmRecord',
}

/** Finds out which of these records the caller may read. */
export async function findSeen(c: Reading, named: readonly Pick<About, 'kind' | 'id'>[]) {
  const seen = new Set<string>()
  for (const [kind, records] of groupBy(named, ({ kind }) => kind)) {
    const id = [...new Set(records.map(record => record.id))]
    for (const found of await c.list(kind as Kind, { query: { id }, limit: id.length })) seen.add(found.id)
  }
  return (id: string | undefined) => !id || seen.has(id)
}

/** The same for all that runs are about, or have made. */
export const openSight = (c: Reading, runs: RunRow[]) =>
  findSeen(
    c,
    runs.flatMap(({ doc }) => [
      ...(doc.about ? [doc.about] : []),
      ...doc.affected.flatMap(({ type, id }) => (kindOf[type] && id ? [{ kind: kindOf[type], id }] : [])),
    ]),
  )

/** Its steps stand in the rule. What came of them can tell of the record, and only why one has failed is said to all. */
const withoutOutcome = ({ message, ...result }: ActionResult): ActionResult =>
  failed.includes(result.status) ? { ...result, message } : result

/** What of these the server can also say in Persian and Turkish. */
export function translateRuns(runs: AutomationRun[]): RunTranslations {
  const texts = runs.flatMap(({ error_message, skip_reasons_json, action_results_json }) => [
    error_message,
    ...skip_reasons_json,
    ...action_results_json.map(({ message }) => message),
  ])
  return Object.fromEntries([...new Set(texts)].flatMap(text => (text ? [[text, translationsOf(text)]] : [])))
}

export async function listRuns(c: Reading, rule: string): Promise<AutomationRun[]> {
  const runs = await readRuns(c.queries, rule)
  const mayOpen = await openSight(c, runs)
  return runs.map(({ id, status, mode, created, ended, doc }) => {
    const isOpen = mayOpen(doc.about?.id)
    const { trigger_json } = doc.rule
    return {
      id,
      automation_rule_id: rule,
      status,
      mode,
      actor_email: doc.event.actor,
      created_date: created,
      finished_at: ended,
      error_message: doc.error ?? null,
      skip_reasons_json: doc.reasons ?? [],
      unseen: doc.unseen,
      was_rerun: doc.isAnswered,
      action_results_json: isOpen ? doc.results : doc.results.map(withoutOutcome),
      affected_entities_json: doc.affected.filter(({ id }) => (id ? mayOpen(id) : isOpen)),
      is_closed: !isOpen,
      trigger_json: { ...trigger_json, context_json: isOpen ? doc.event.context : {} },
    }
  })
}
