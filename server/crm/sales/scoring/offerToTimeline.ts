import '#common/crm/sales/scoring/activity.ts'
import type { ScoringResult } from '#common/crm/sales/scoring/records.ts'
import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'
import { openSight } from '#server/crm/sales/scoring/openScoring.ts'

offerActivity<'LEAD_EVALUATED'>({
  async read({ records, newest }, c) {
    const leads = records.flatMap(({ id, kind }) => (kind === 'LEAD' ? id : []))
    if (!leads.length) return []
    const query = { record_id: leads, sort: 'SCORING' } as const
    const evaluations = await c.asSystem.list('CrmEvaluation', { query, ...newest })
    if (!evaluations.length) return []
    const ids = [...new Set(evaluations.map(({ definition_id }) => definition_id))]
    const version = [...new Set(evaluations.map(each => each.version))]
    const [rules, versions, sees] = await Promise.all([
      c.list('CrmScoringRule', { query: { id: ids } }),
      c.list('CrmScoringRuleVersion', { query: { definition_id: ids, version }, limit: ids.length * version.length }),
      openSight(c),
    ])
    const seen = new Set(versions.filter(sees).map(each => `${each.definition_id} ${each.version}`))
    return evaluations.flatMap(({ id, created_date, created_by, record_id: about, definition_id, version, result }) => {
      const rule = rules.find(each => each.id === definition_id)
      if (!rule) return []
      const { score } = result as ScoringResult
      const isSeen = seen.has(`${definition_id} ${version}`)
      return {
        id,
        created_date,
        created_by,
        about,
        kind: 'LEAD_EVALUATED',
        rule: rule.name,
        labelFa: rule.current?.labelFa,
        ...(isSeen && { score }),
      }
    })
  },
})
