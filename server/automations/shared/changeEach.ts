import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'

/** Each in a transaction of its own. If one fails, the others are still done, and then the job is tried again. */
export async function changeEach<Item>(
  { change }: Pick<Working, 'change'>,
  items: readonly Item[],
  work: (item: Item, c: Changing) => unknown,
) {
  const failures: unknown[] = []
  for (const item of items) await change(c => work(item, c)).catch(error => void failures.push(error))
  if (failures.length) throw failures[0]
}
