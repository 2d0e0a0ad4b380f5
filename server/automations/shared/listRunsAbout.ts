import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { readRunsAbout } from '#server/automations/queries.ts'
import { openSight } from '#server/automations/runner/readRuns.ts'
import type { RunState } from '#server/automations/runner/runState.ts'
import type { Reading } from '#server/core/feature.ts'
import { localize } from '#server/core/text/defineCopy.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

const SHOWN = 50

const say = (text: string | null | undefined) => (text ? inEachLanguage(language => localize(text, language)) : null)

/** From where it stands to the end of its list. What a branch will decide nobody knows yet. */
function stepsLeft({ at, isHalted, isRepeated, rule }: RunState) {
  const from = Number(at?.[0] ?? rule.actions_json.length)
  return isHalted ? rule.actions_json.slice(from, isRepeated ? from + 1 : undefined) : []
}

/** The tasks that these steps would make. */
const tasksOf = (steps: readonly AutomationAction[]) =>
  steps.flatMap(({ type, params }) =>
    type === 'create_task' && typeof params.title === 'string' && typeof params.listId === 'string'
      ? { title: params.title, listId: params.listId }
      : [],
  )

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
  const leftOf = new Map(shown.map(({ id, ended, doc }) => [id, ended ? [] : stepsLeft(doc)]))
  const listIds = new Set(tasksOf([...leftOf.values()].flat()).map(({ listId }) => listId))
  const lists = listIds.size ? await c.list('List', { query: { id: [...listIds] }, limit: listIds.size }) : []
  const rows = shown.map(({ id, rule, status, created, ended, due, doc }) => ({
    id,
    rule_id: rule,
    name: doc.rule.name,
    version: doc.rule.version ?? 1,
    is_paused: !ended && !!doc.isPaused,
    halted: (!ended && doc.isHalted) || null,
    left: leftOf.get(id)!.length,
    coming: tasksOf(leftOf.get(id)!).flatMap(({ title, listId }) => {
      const list = lists.find(each => each.id === listId)
      return list ? { title, list: list.name } : []
    }),
    event: doc.event.type,
    customer_id: doc.event.context.customer_id ?? null,
    status,
    created_date: created,
    finished_at: ended,
    error_message: say(doc.error),
    due,
    reviews: doc.reviews ?? [],
    steps: doc.results.map(({ params: _params, message, ...result }) => ({
      ...result,
      message: say(message),
      affected: doc.affected.filter(
        made =>
          made.id &&
          mayOpen(made.id) &&
          made.step === [result.stepPath, result.index].filter(part => part !== '').join('.'),
      ),
    })),
  }))
  const hasMore = found.length > SHOWN
  return { rows, hasMore, next: hasMore ? rows.at(-1)!.id : null }
}
