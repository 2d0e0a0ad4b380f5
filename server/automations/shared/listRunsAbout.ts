import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import { readRunsAbout } from '#server/automations/queries.ts'
import { openSight, translateTexts } from '#server/automations/runner/readRuns.ts'
import type { Reading } from '#server/core/feature.ts'

const SHOWN = 50

interface Wanted {
  event?: AutomationEventType
  /** The last one that is known already. */
  after?: string | null
}

/**
 * What rules have done about a record of the CRM, for whoever reads that: the caller has to have checked it. How a rule does so is nobody's
 * matter but of those who look after it.
 */
export async function listRunsAbout(c: Reading, record: string, { event, after }: Wanted = {}) {
  const found = await readRunsAbout(c.queries, record, { event, before: after, limit: SHOWN + 1 })
  const shown = found.slice(0, SHOWN)
  const mayOpen = await openSight(c, shown)
  const rows = shown.map(({ id, rule, status, created, ended, due, doc }) => ({
    id,
    rule_id: rule,
    name: doc.rule.name,
    event: doc.event.type,
    status,
    created_date: created,
    finished_at: ended,
    error_message: doc.error ?? null,
    due,
    steps: doc.results.map(({ params: _params, ...result }) => ({
      ...result,
      affected: doc.affected.filter(
        made =>
          made.id &&
          mayOpen(made.id) &&
          made.step === [result.stepPath, result.index].filter(part => part !== '').join('.'),
      ),
    })),
  }))
  const texts = rows.flatMap(({ error_message, steps }) => [error_message, ...steps.map(({ message }) => message)])
  const hasMore = found.length > SHOWN
  return { rows, hasMore, next: hasMore ? rows.at(-1)!.id : null, translations: translateTexts(texts) }
}
