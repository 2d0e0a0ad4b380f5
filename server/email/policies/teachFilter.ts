import { setWithLimit } from '#common/core/setWithLimit.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { createMailFilter, type Lesson } from '#server/email/policies/mailFilter.ts'

/** Of each sort. The filter forgets what is older than these. */
const MOST_LESSONS = 300
/** So long it goes on as it is before it looks what else people have taught it. */
const REST_MS = 60_000
/** Workspaces whose filter is at hand. Another one is made when mail comes there. */
const MOST_FILTERS = 50

interface Taught extends Lesson {
  /** By which the same mail is known wherever it lies. */
  mail: string
}

/** Tells the filter of a workspace what a mail is. Whoever changes their mind tells it again. */
export async function teachFilter(c: Changing, workspace: string, { mail, sort, words }: Taught) {
  const system = c.systemIn(workspace)
  const id = fixedId('mail-lesson', workspace, mail)
  await waitForTurn(c.queries, id)
  const [known] = await system.list('MailLesson', { query: { id } })
  if (!known) await system.create('MailLesson', { id, mail, sort, words })
  else if (known.sort !== sort) await system.update('MailLesson', id, { sort })
  const all = await system.list('MailLesson', {
    query: { sort },
    sort: '-updated_date',
    limit: MOST_LESSONS + 20,
    projection: 'sort',
  })
  for (const { id } of all.slice(MOST_LESSONS)) await system.remove('MailLesson', id)
}

interface Stores {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}
type Filter = Awaited<ReturnType<typeof createMailFilter>>

const filters = new Map<string, { until: number; filter: Promise<Filter> }>()

async function makeFilter({ change }: Stores, workspace: string) {
  const newest = { sort: '-updated_date', limit: 2 * MOST_LESSONS + 40 } as const
  const lessons = await change(c => c.systemIn(workspace).list('MailLesson', newest))
  return createMailFilter(lessons)
}

/** The filter of a workspace, if people there have taught it enough. */
export function findMailFilter(stores: Stores, workspace: string) {
  const now = Date.now()
  const known = filters.get(workspace)
  if (known && known.until > now) return known.filter
  const filter = makeFilter(stores, workspace)
  filter.catch(() => filters.delete(workspace))
  setWithLimit(filters, workspace, { until: now + REST_MS, filter }, MOST_FILTERS)
  return filter
}
