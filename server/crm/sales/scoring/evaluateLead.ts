import type { InputOf } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'
import type * as functions from '#common/crm/sales/scoring/functions.ts'
import type { ScoringEvaluation } from '#common/crm/sales/scoring/functions.ts'
import { fieldHidden, notFound, stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import {
  applyEvaluation,
  isCurrent,
  keepEvaluation,
  pageEvaluations,
} from '#server/crm/sales/evaluations/evaluations.ts'
import { leadOver, ruleGone } from '#server/crm/sales/scoring/errors.ts'
import { openScoring } from '#server/crm/sales/scoring/openScoring.ts'

export async function evaluateLead(
  { record_id, revision, definition_id }: InputOf<typeof functions.evaluateLead>,
  c: Changing,
) {
  const lead = await c.get('CrmRecord', record_id)
  if (lead.kind !== 'LEAD') throw notFound()
  if (revision && revision !== lead.record_revision) throw stale()
  if (lead.archived_at || lead.status === 'CONVERTED') throw leadOver()
  const [rule] = await c.list('CrmScoringRule', { query: { id: definition_id } })
  if (!rule?.current || rule.archived) throw ruleGone()
  const { current, version } = rule
  const scoring = await openScoring(lead, [current], c)
  if (!scoring.isSeen(current)) throw fieldHidden()
  return keepEvaluation(c, 'SCORING', lead, { definition_id, version, ...scoring.evaluate(current, version) })
}

export async function readLeadScores(
  input: InputOf<typeof functions.readLeadScores>,
  c: Reading,
): Promise<Page<ScoringEvaluation>> {
  const { rows: kept, ...page } = await pageEvaluations(c, 'SCORING', input)
  if (!kept.length) return { ...page, rows: [] }
  const ids = [...new Set(kept.map(({ definition_id }) => definition_id))]
  const [lead, definitions, versions] = await Promise.all([
    c.get('CrmRecord', input.record_id),
    c.list('CrmScoringRule', { query: { id: ids } }),
    c.list('CrmScoringRuleVersion', {
      query: { definition_id: ids, version: [...new Set(kept.map(({ version }) => version))] },
      limit: 200,
    }),
  ])
  const scoring = await openScoring(lead, versions, c)
  const rows = kept.flatMap(evaluation => {
    const { id, created_date, definition_id, version, record_revision, result } = evaluation
    const definition = definitions.find(each => each.id === definition_id)
    const rule = versions.find(each => each.definition_id === definition_id && each.version === version)
    if (!definition || !rule) return []
    const { labelFa, conditions, engagement, routeFromTerritory } = rule
    const isSeen = scoring.isSeen(rule)
    // What follows from an older version, or was evaluated again since, is history.
    const isNewest = kept.find(each => each.definition_id === definition_id) === evaluation && !input.after
    const now = isSeen && isNewest ? scoring.evaluate(rule, definition.version) : undefined
    return {
      id,
      created_date,
      recordRevision: record_revision,
      definition_id,
      ruleVersion: version,
      rule: { name: definition.name, labelFa, conditions: isSeen ? conditions : [], engagement, routeFromTerritory },
      current: !!now && isCurrent(evaluation, now.relied),
      ...(isSeen && { result }),
    }
  })
  return { ...page, rows }
}

export const applyLeadRoute = (asked: InputOf<typeof functions.applyLeadRoute>, c: Changing) =>
  applyEvaluation(c, 'SCORING', asked, async (evaluation, lead) => {
    const { definition_id, version, result } = evaluation
    const [definition] = await c.list('CrmScoringRule', { query: { id: definition_id } })
    if (definition?.version !== version || !definition.current) return
    const scoring = await openScoring(lead, [definition.current], c)
    if (!scoring.isSeen(definition.current)) throw fieldHidden()
    return isCurrent(evaluation, scoring.evaluate(definition.current, version).relied) ? result.route : undefined
  })
