import type { WidgetQuery, WidgetSource } from '#common/dashboards/saved/widgetQuery.ts'
import { countCrm } from '#server/crm/records/shared/countCrm.ts'
import { offerChart } from '#server/dashboards/shared/offerChart.ts'

const sources: Record<string, WidgetSource> = { deals: 'DEAL', tickets: 'TICKET', leads: 'LEAD', quotes: 'QUOTE' }

offerChart({
  source: 'crm',
  measures: { deals: ['stage', 'currency'], tickets: ['status', 'priority'], leads: ['status'], quotes: ['status'] },
  async count({ measure, group }, c) {
    const field = group === 'stage' ? 'stage_id' : group
    const query: WidgetQuery = { entity: sources[measure]!, metric: { type: 'COUNT' }, groupBy: [{ field }] }
    const { categories, series, groupKeys } = await countCrm(query, [], c)
    return groupKeys.map((key, at) => ({
      key,
      // What a language names, the browser does.
      ...(group === 'stage' && { name: categories[at] }),
      count: Number(series[at]),
    }))
  },
})
