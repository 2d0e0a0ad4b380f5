import type { Job, Working } from '#server/core/jobs/jobs.ts'

const HOUR_MS = 3_600_000

/** The `giveUp` of a job that is safe to repeat and for which somebody waits: it begins anew after a while. */
export const tryAgainLater =
  <Input extends object>(job: Job<Input>) =>
  (input: Input, { change }: Pick<Working, 'change'>) =>
    change(c => c.start(job, input, { after: new Date(Date.now() + HOUR_MS) }))
