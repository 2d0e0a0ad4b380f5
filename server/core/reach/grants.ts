import { z } from 'zod'
import type { StoredGrant } from '#common/access/effectiveAccess.ts'
import { normalizeEmail, normalizePrincipalType, principalKey } from '#common/access/principals.ts'
import { levels, type Place } from '#common/access/reach.ts'
import type { Draft, Kind, RecordOf } from '#common/core/records.ts'
import { member, on } from '#server/core/access.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { keepDeletedRoles } from '#server/core/reach/findLeavers.ts'
import { mayReach } from '#server/core/records/belonging.ts'
import { checkNewId } from '#server/core/records/fixedId.ts'
import type { WholeRow } from '#server/core/records/reader.ts'

type GrantKind = 'EntityAccess' | 'ListOverride'

/** All grants of a workspace are kept in mind at once, so that none may be endless. */
const short = z.string().max(500)
const principal = {
  principal_type: z.enum(['USER', 'TEAM', 'ROLE', 'WORKSPACE']),
  principal_id: short.min(1),
}
const fields = {
  EntityAccess: {
    ...principal,
    entity_type: z.string(),
    entity_id: z.string(),
    access_level: z.enum([...levels, 'DENY', 'NONE']),
    source: short.nullish(),
  },
  ListOverride: { ...principal, list_id: z.string(), override_type: z.enum(['ALLOW', 'DENY']) },
}

/** What people are granted or denied on a record, and on all that lies in it. Whoever manages the record decides. */
export const grants = feature({}, f => {
  f.follow('Role', keepDeletedRoles)
  f.record('EntityAccess', {
    fields: fields.EntityAccess,
    parent: ({ entity_type, entity_id }) => [entity_type as Kind, entity_id],
    sample: { entity_type: 'List', entity_id: 'sample-List' },
    read: 'VIEW',
    write: 'MANAGE',
    changesAccess: true,
  })
  f.record('ListOverride', {
    fields: fields.ListOverride,
    parent: 'List',
    read: 'VIEW',
    write: 'MANAGE',
    changesAccess: true,
  })
  for (const kind of ['EntityAccess', 'ListOverride'] as const) {
    // Any text may name the principal here: `writeGrant` brings it into its one form.
    const input = { ...fields[kind], principal_type: z.string().nullish(), principal_id: z.string() }
    const ids = { id: z.string().min(1).max(100) }
    f.path(
      `POST /entities/${kind}`,
      { input: { ...input, id: ids.id.optional() }, access: member, changes: true },
      (grant, c) => {
        checkNewId(grant.id)
        return writeGrant(c, kind, grant as Draft<GrantKind>)
      },
    )
    f.path(
      `PATCH /entities/${kind}/:id`,
      { input: { ...z.object(input).partial().shape, ...ids }, access: member, changes: true },
      async ({ id, ...patch }, c) => {
        const earlier = await c.get(kind, id)
        const grant = { ...earlier, ...patch } as RecordOf<GrantKind>
        // Otherwise somebody could take away what others have granted elsewhere.
        if (placeOf(grant).join() !== placeOf(earlier).join()) throw wrongInput('A grant stays with its record.')
        return writeGrant(c, kind, grant, id)
      },
    )
  }

  // Asked before somebody is assigned to a task, mentioned on it, or made to follow it.
  f.path(
    'POST /entities/Task/:task_id/access-check',
    { input: { task_id: z.string(), user_email: z.string() }, access: on('Task', 'task_id', 'VIEW'), changes: false },
    async ({ task_id, user_email }, c) => {
      const task = (await c.check('Task', task_id, 'VIEW')) as WholeRow
      const { places, find } = await openColleagues(c.queries, c.caller.workspace)
      const person = await find(normalizeEmail(user_email))
      const space = { ...task, place: outermost(places, task.place), readers: null, circle: null }
      const { standing, isPartner } = c.caller
      const hasAccess = !!person && mayReach(person, task, 'VIEW')
      // Whoever is no member learns nothing of those with whom they share nothing.
      const isKnown = !!person && (hasAccess || !!standing)
      return {
        hasAccess,
        hasSpaceAccess: isKnown && mayReach(person, space, 'VIEW'),
        canShare: !isPartner && mayReach(c.caller, task, task.author === c.caller.email ? 'EDIT' : 'MANAGE'),
        isIntern: isKnown && person.permissions['intern.restricted'] === true,
      }
    },
  )
})

/** The place directly in the workspace that holds this one: the space of a list. */
function outermost(places: Place[], id: string | null): string | null {
  const above = places.find(place => place.id === places.find(each => each.id === id)?.parent)
  return above?.parent ? outermost(places, above.id) : id
}

const placeOf = (grant: Draft<GrantKind>) =>
  'list_id' in grant ? (['List', grant.list_id] as const) : ([grant.entity_type as Kind, grant.entity_id] as const)

/**
 * Writes a grant. There is one for each principal on a record: another for the same one changes the first, also if both
 * arrive at once. `replaces` is the grant that this one used to be.
 */
export async function writeGrant(
  c: Changing,
  kind: GrantKind,
  { id, ...grant }: Draft<GrantKind>,
  replaces?: string,
): Promise<RecordOf<GrantKind>> {
  const [placeKind, place] = placeOf(grant)
  await openToGrants(c, placeKind, place)

  const type = normalizePrincipalType(grant.principal_type)
  const trimmed = grant.principal_id.trim()
  const principal_id = type === 'USER' ? trimmed.toLowerCase() : trimmed
  const existing = await c.queries.query<{ id: string; doc: StoredGrant }>(
    'select id, doc from record where parent = $1 and kind = $2',
    [place, kind],
  )
  const key = principalKey(type, principal_id)
  const same = existing.find(({ doc }) => principalKey(doc.principal_type, doc.principal_id) === key)?.id
  if (same && replaces && same !== replaces) await c.asSystem.remove(kind, replaces)

  const stored = { ...grant, principal_type: type, principal_id } as Draft<GrantKind>
  const known = same ?? replaces
  return known ? c.asSystem.update(kind, known, stored) : c.asSystem.create(kind, { ...stored, id })
}

/** These decide over others' access themselves. */
const closed = ['Workspace', 'EntityAccess', 'ListOverride']

/** Makes sure that the caller may decide over a record, and that what is granted on it holds. */
async function openToGrants(c: Changing, kind: Kind, id: string) {
  if (closed.includes(kind)) throw forbidden()
  await c.check(kind, id, 'VIEW')
  // Whoever grants something on the same record at the same time waits here.
  const [record] = await c.queries.query<{ place: string | null; author: string }>(
    'select place, author from record where id = $1 for no key update',
    [id],
  )
  if (!record?.place) throw forbidden() // it belongs to some people alone
  await c.check(kind, id, record.place !== id && record.author === c.caller.email ? 'EDIT' : 'MANAGE')
}
