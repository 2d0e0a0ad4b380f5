import { principalKey } from '#common/access/principals.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import { numberedKind } from '#common/office/numberedKinds.ts'
import { capacityOf, officialNumber, yearOf } from '#common/office/numbering.ts'
import { isSeriesFor } from '#common/office/registration.ts'
import { unitsWithin } from '#common/office/units.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { notAllowed, seriesFull, seriesUnavailable } from '#server/office/errors.ts'
import { capabilitiesOf, checkEnabled, findOrganization } from '#server/office/shared/organization.ts'
import { warnOfEnd } from '#server/office/shared/warnOfEnd.ts'

type Series = Pick<RecordOf<'NumberingSeries'>, 'unitId' | 'allowedEmails' | 'publicEnabled'>

/**
 * Who may use which series. One that names nobody is for all who work here; else it is for those whom it names, and for the
 * people of its unit: the heads and attached teams of that and of all below. What people from outside send too gets numbers of those
 * that are open to the public, whoever sends it.
 */
export async function openSeriesRights(c: Pick<Reading, 'caller' | 'asSystem'>) {
  const organization = await findOrganization(c)
  const { caller } = c
  let chart: ReturnType<typeof readChart> | undefined
  async function readChart() {
    const units = await c.asSystem.list('OrganizationUnit', { limit: 100_000 })
    const isOwn = ({ archived, headEmail, teamIds }: (typeof units)[number]) =>
      !archived &&
      (headEmail === caller.email || teamIds.some(id => caller.principals.includes(principalKey('TEAM', id))))
    return { units, own: units.filter(isOwn) }
  }
  async function mayUse({ unitId, allowedEmails, publicEnabled }: Series, entity = '') {
    if (publicEnabled && numberedKind(entity)?.isSentFromOutside) return true
    if (capabilitiesOf(c, organization).numbering) return true
    if (!caller.standing) return false
    if (!unitId && !allowedEmails.length) return true
    if (allowedEmails.includes(caller.email)) return true
    if (!unitId) return false
    const { units, own } = await (chart ??= readChart())
    const within = unitsWithin(unitId, units)
    return own.some(({ id }) => within.has(id))
  }
  return { organization, mayUse }
}

type About = Omit<Records['OfficialRegistration'], 'seriesId' | 'number' | 'counter' | 'issued_at'>

/**
 * Gives out the next number of a series. Whoever wants another one of it waits until this is stored with its entry in the
 * register, or given up: no number comes twice, and none is left out.
 */
export async function issueNumber(c: Changing, seriesId: string, about: About) {
  const { organization, mayUse } = await openSeriesRights(c)
  if (!organization) throw notFound()
  checkEnabled(organization)
  let entry!: Records['OfficialRegistration']
  let left: number | undefined
  const within = await c.asSystem.update('NumberingSeries', seriesId, async series => {
    if (!(await mayUse(series, about.entity))) throw notAllowed(series.name)
    if (series.status !== 'ACTIVE' || !isSeriesFor(about.entity, series)) throw seriesUnavailable(series.name)
    const now = new Date()
    const year = yearOf(series, now)
    const { next, remaining } = capacityOf(series, series.counters, year)
    let counter = next
    // An older series may have given out what looks the same.
    while (await isTaken(c, officialNumber(series, year, counter))) counter++
    if (series.end && counter > Number(series.end)) throw seriesFull(series.name)
    const number = officialNumber(series, year, counter)
    entry = { ...about, seriesId, number, counter, issued_at: now.toISOString() }
    const counters = { ...series.counters, [year]: counter }
    const after = capacityOf(series, counters, year)
    const isNews = !after.remaining || remaining! > Number(series.warningAt || 0)
    left = after.warning && isNews ? after.remaining! : undefined
    return { counters }
  })
  if (left !== undefined) await warnOfEnd(c, within, left)
  // So nobody waits for its answer, while others wait for the series.
  return c.asSystem.create('OfficialRegistration', entry, { within })
}

export const isTaken = async (c: Pick<Reading, 'asSystem'>, number: string) =>
  (await c.asSystem.list('OfficialRegistration', { query: { number }, limit: 1 })).length > 0
