import type { Beside } from '#server/core/feature.ts'
import { type Job, mostCrashes } from '#server/core/jobs/jobs.ts'

/**
 * For the first start after a backup was put back. What has been due since it was made may have left then, and nothing here says so: it
 * counts as interrupted while it left, and whoever has written it decides. `field` is that of the job's input which names the record.
 */
export const interruptDue =
  <Input extends object>(job: Job<Input>, field: keyof Input & string, state: string): Beside =>
  async ({ change }) => {
    await change(({ queries }) =>
      queries.query(
        `update record set doc = doc || jsonb_build_object('state', $3::text)
        where id in (select input->>$2 from job where name = $1 and due <= now()) and doc->>'state' = 'QUEUED'`,
        [job.name, field, state],
      ),
    )
    return () => {}
  }

/** The same for what goes out step by step: it is given up, so that somebody looks at it before it goes on. */
export const giveUpDue =
  <Input extends object>({ name }: Job<Input>): Beside =>
  async ({ change }) => {
    await change(({ queries }) =>
      queries.query('update job set crashes = $2 where name = $1 and due <= now()', [name, mostCrashes]),
    )
    return () => {}
  }
