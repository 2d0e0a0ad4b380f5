import type { NumberedKind } from '#common/office/numberedKinds.ts'
import { seriesAt } from '#common/office/numbering.ts'
import { isSeriesFor, type ServerAvailability } from '#common/office/registration.ts'
import type { Reading } from '#server/core/feature.ts'
import { openSeriesRights } from '#server/office/shared/issueNumber.ts'

/** Which series the caller may use now, for everything or for one kind of record, or why there are none. */
export async function readAvailability(
  c: Pick<Reading, 'caller' | 'asSystem'>,
  kind?: NumberedKind,
): Promise<ServerAvailability> {
  const now = new Date()
  const [apps, stored, { organization, mayUse }] = await Promise.all([
    c.asSystem.list('WorkspaceApp', { query: { app_key: 'office', is_enabled: false }, limit: 1 }),
    c.asSystem.list('NumberingSeries', { query: { status: 'ACTIVE' }, limit: 100_000, sort: 'name' }),
    openSeriesRights(c),
  ])
  const active = stored.filter(
    series => (!kind || isSeriesFor(kind, series)) && seriesAt(series, now).capacity.remaining !== 0,
  )
  const isOpen = await Promise.all(active.map(each => mayUse(each, kind)))
  const series = active
    .filter((_, at) => isOpen[at])
    .map(({ id, name, prefix, documentKind, publicEnabled }) => ({ id, name, prefix, documentKind, publicEnabled }))
  const code =
    (apps.length && 'OFFICE_DISABLED') ||
    (!organization?.enabled && 'NOT_ENABLED') ||
    (!active.length && 'NO_SERIES') ||
    (!series.length && 'NOT_ALLOWED') ||
    ''
  const setupReady = !code || code === 'NOT_ALLOWED'
  return { ready: !code, setupReady, code, series: setupReady ? series : [] }
}
