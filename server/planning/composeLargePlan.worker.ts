import { inWorker } from '#server/core/inWorker.ts'
import { composePlan } from '#server/planning/composePlan.ts'

/** For so many tasks that everybody else would have to wait. */
export const composeLargePlan = inWorker('composeLargePlan', composePlan, { seconds: 30, megabytes: 1500 })
