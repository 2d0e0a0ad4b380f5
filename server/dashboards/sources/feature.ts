import { z } from 'zod'
import * as functions from '#common/dashboards/sources/functions.ts'
import { member } from '#server/core/access.ts'
import { wrongInput } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { timeZone } from '#server/core/inputs.ts'
import { chartSources } from '#server/dashboards/shared/offerChart.ts'

import.meta.glob('../../**/offerCharts.ts', { eager: true })

const name = z.string().max(50)

export default feature(functions, f => {
  f.function(
    'getSourceChart',
    { input: { source: name, measure: name, group: name, timeZone }, access: member },
    async (asked, c) => {
      const offered = chartSources.get(asked.source)
      if (!offered?.measures[asked.measure]?.includes(asked.group)) throw wrongInput('There is no such chart.')
      return offered.count(asked, c)
    },
  )
})
