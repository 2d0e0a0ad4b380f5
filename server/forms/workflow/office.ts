import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { manageFormOffice as ManageFormOffice } from '#common/forms/workflow/functions.ts'
import type { Classification, OfficeSubstitute } from '#common/forms/workflow/records.ts'
import { isCleared } from '#common/forms/workflow/referrals.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden, stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { capabilitiesOf, findOrganization } from '#server/office/shared/organization.ts'

const SECOND = 1000

type Reads = Pick<Reading, 'asSystem'>
/** What a function and a job have in common: the records of one workspace, beyond anybody's rights. */
export type Inside = Pick<Changing, 'asSystem' | 'queries'> & { caller: Pick<Caller, 'workspace'> }

/** These people may read other letters than before. */
export const renewClearances = job<{ workspace: string; emails: string[] }>('renewFormClearances')

/** These people are away or back, or stand in for each other. */
export const renewSubstitutes = job<{ workspace: string; emails: string[] }>('renewFormSubstitutes')

export const findOffice = async (c: Reads) => (await c.asSystem.list('FormOffice', { limit: 1 }))[0]

/** The units of the organization chart as everybody sees it. Until it is first published, as it is drawn. */
async function listUnits(c: Reads, organization: RecordOf<'Organization'> | undefined) {
  const units =
    organization?.publication?.snapshot.units ?? (await c.asSystem.list('OrganizationUnit', { limit: 100_000 }))
  return units.filter(({ archived }) => !archived)
}

/** To whom letters go, and who may read them. */
export async function readRouting(c: Reads) {
  const [office, organization] = await Promise.all([findOffice(c), findOrganization(c)])
  const { positions = [], substitutes = [] } = office ?? {}
  return { positions, substitutes, units: await listUnits(c, organization) }
}

/** Whether somebody may read letters of this sort. The owner and whoever leads Systems and Procedures read them all. */
export async function openClearances(c: Reads & { caller: Pick<Caller, 'workspace'> }) {
  const [office, organization, workspace] = await Promise.all([
    findOffice(c),
    findOrganization(c),
    c.asSystem.get('Workspace', c.caller.workspace),
  ])
  const all = [workspace.owner_email, organization?.head_email]
  return (email: string, classification: Classification = 'NORMAL') => {
    const level = office?.clearances.find(each => each.email === email)?.level ?? 'NORMAL'
    return all.includes(email) || isCleared(level, classification)
  }
}

export async function manageFormOffice(
  { action, settings }: InputOf<typeof ManageFormOffice>,
  c: Changing,
): Promise<AnswerOf<typeof ManageFormOffice>> {
  const organization = await findOrganization(c)
  const can_manage = capabilitiesOf(c, organization).edit
  if (action === 'save') {
    if (!can_manage || !settings) throw forbidden()
    await save(settings, c)
  }
  const [office, units] = await Promise.all([findOffice(c), listUnits(c, organization)])
  return {
    can_manage,
    units: units.map(({ id, name, nameFa, localizedNames }) => ({ id, name, nameFa, localizedNames })),
    positions: office?.positions ?? [],
    substitutes: can_manage ? (office?.substitutes ?? []) : [],
    clearances: can_manage ? (office?.clearances ?? []) : [],
    revision: office?.record_revision ?? '',
  }
}

/** Nothing is referred to somebody who has left, nor to them for others, and they are cleared for nothing if they come back one day. */
export async function leaveOffice(c: Changing, email: string) {
  await waitForTurn(c.queries, `form office of ${c.caller.workspace}`)
  const office = await findOffice(c)
  if (!office) return
  const isTheirs = (each: { email: string; substitute_email?: string }) =>
    [each.email, each.substitute_email].includes(email)
  const { positions, substitutes, clearances } = office
  if (![...positions, ...substitutes, ...clearances].some(isTheirs)) return
  await c.asSystem.update('FormOffice', office.id, {
    positions: positions.map(position => (isTheirs(position) ? { ...position, email: '' } : position)),
    substitutes: substitutes.filter(substitute => !isTheirs(substitute)),
    clearances: clearances.filter(clearance => !isTheirs(clearance)),
  })
  if (clearances.some(isTheirs)) await c.start(renewClearances, { workspace: c.caller.workspace, emails: [email] })
}

async function save({ revision, ...settings }: NonNullable<InputOf<typeof ManageFormOffice>['settings']>, c: Changing) {
  await waitForTurn(c.queries, `form office of ${c.caller.workspace}`)
  const before = await findOffice(c)
  if ((before?.record_revision ?? '') !== revision) throw stale()
  if (before) await c.asSystem.update('FormOffice', before.id, settings)
  else await c.asSystem.create('FormOffice', { id: fixedId('form office', c.caller.workspace), ...settings })

  const levels = (clearances = settings.clearances) => new Map(clearances.map(({ email, level }) => [email, level]))
  const [earlier, now] = [levels(before?.clearances ?? []), levels()]
  const changed = [...new Set([...earlier.keys(), ...now.keys()])].filter(
    email => (earlier.get(email) ?? 'NORMAL') !== (now.get(email) ?? 'NORMAL'),
  )
  if (changed.length) await c.start(renewClearances, { workspace: c.caller.workspace, emails: changed })
  await planSubstitutes(c, before?.substitutes ?? [], settings.substitutes)
}

/** What waits for people moves at once, and whenever a time that they are away begins or is over. */
async function planSubstitutes(c: Changing, before: OfficeSubstitute[], after: OfficeSubstitute[]) {
  const keyOf = ({ email, substitute_email, from, to }: OfficeSubstitute) =>
    [email, substitute_email, from, to].join(' ')
  const notIn = (others: OfficeSubstitute[]) => {
    const known = new Set(others.map(keyOf))
    return (each: OfficeSubstitute) => !known.has(keyOf(each))
  }
  const now = Date.now()
  for (const { email, substitute_email, from, to } of [...after.filter(notIn(before)), ...before.filter(notIn(after))])
    for (const at of [now, Date.parse(from) + SECOND, Date.parse(to) + SECOND])
      if (at >= now) {
        const people = { workspace: c.caller.workspace, emails: [email, substitute_email] }
        await c.start(renewSubstitutes, people, { after: new Date(at) })
      }
}
