import { inWorker } from '#server/core/jobs/inWorker.ts'
import { composePlan, type PlanSources } from '#server/planning/composePlan.ts'
import { rowsOf } from '#server/planning/readPlanningData.ts'

/** For so many tasks that everybody else would have to wait. The texts of their rows come by themselves. */
export const composeLargePlan = inWorker(
  'composeLargePlan',
  (sources: PlanSources, texts: { of: number; text: string }[]) => {
    const rows = rowsOf(sources.read)
    for (const { of, text } of texts) rows[of]!.texts.push(text)
    return composePlan(sources)
  },
  { seconds: 30, megabytes: 1500, atOnce: 2 },
)
