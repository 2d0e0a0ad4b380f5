import { inWorker } from '#server/core/jobs/inWorker.ts'
import { type Examined, findFaults } from '#server/crm/quality/findFaults.ts'

/** Among so many customers that everybody else would have to wait. The texts of their rows come by themselves. */
export const findManyFaults = inWorker(
  'findManyFaults',
  (examined: Examined, texts: { of: 'profiles' | 'values'; text: string }[]) => {
    for (const { of, text } of texts) examined[of].texts.push(text)
    return findFaults(examined)
  },
  { seconds: 20, megabytes: 500, atOnce: 2 },
)
