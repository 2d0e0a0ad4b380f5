import { SECTION_RECORD_KINDS } from '#common/crm/records/records.ts'
import { chartGroups, chartMeasures } from '#common/crm/work/chartGroups.ts'
import type { WidgetQuery } from '#common/dashboards/saved/widgetQuery.ts'
import { countCrm } from '#server/crm/records/shared/countCrm.ts'
import { offerChart } from '#server/dashboards/shared/offerChart.ts'

offerChart({
  source: 'crm',
  measures: chartMeasures,
  async count({ measure, group }, c) {
    const query: WidgetQuery = {
      entity: SECTION_RECORD_KINDS[measure as keyof typeof SECTION_RECORD_KINDS],
      metric: { type: 'COUNT' },
      groupBy: [{ field: chartGroups[group]!.field }],
    }
    const { categories, series, groupKeys } = await countCrm(query, [], c)
    return groupKeys.map((key, at) => ({
      key,
      // What a language names, the browser does.
      ...(categories[at] !== key && { name: categories[at] }),
      count: Number(series[at]),
    }))
  },
})
