import type { NumberedKind } from '#common/office/numberedKinds.ts'
import { isSeriesFor } from '#common/office/registration.ts'
import type { Reading } from '#server/core/feature.ts'
import { findOrganization } from '#server/office/shared/organization.ts'

const MOST = 20

/** Whom somebody asks who may use none of the series for a kind of record, by e-mail: not all who may, but some of them. */
export async function findSeriesHolders(kind: NumberedKind, c: Pick<Reading, 'asSystem'>) {
  const [organization, all] = await Promise.all([
    findOrganization(c),
    c.asSystem.list('NumberingSeries', { query: { status: 'ACTIVE' }, limit: 100_000 }),
  ])
  const series = all.filter(each => isSeriesFor(kind, each))
  const units = await c.asSystem.list('OrganizationUnit', { query: { id: series.map(({ unitId }) => unitId) } })
  const named = [
    ...series.flatMap(({ allowedEmails }) => allowedEmails),
    ...units.map(({ headEmail }) => headEmail),
    organization?.head_email ?? '',
  ]
  return [...new Set(named.filter(Boolean))].slice(0, MOST)
}
