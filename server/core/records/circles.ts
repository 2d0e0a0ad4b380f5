import { type Circle, rulesOf } from '#common/access/circle.ts'
import { grantOf, type StoredGrant } from '#common/access/effectiveAccess.ts'
import type { Queries } from '#server/core/database/database.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import type { Belonging } from '#server/core/records/belonging.ts'
import type { Doc, Kinds } from '#server/core/records/kinds.ts'
import { type WholeRow, wholeRow } from '#server/core/records/reader.ts'
import { inside, later, type Tell, type Told, toldColumns } from '#server/core/records/told.ts'

/** Looks once more at what was written in a record while its people changed. */
export const renewCircles = job<{ id: string; since: string }>('renewCircles')

/** What a record lies in. */
export interface Above {
  kind?: string
  place?: string | null
  circle: Circle | null
}

/** What its place asks of those who reach it holds for a place too, and nothing else does: it has people in its own way. */
const askedIn = (circle: Circle) => circle.filter(([what]) => what === 'ASKS')

/** The people of one record: see common/access/circle.ts. They stand in its own row, and in those of all that lies in it. */
export function openCircles(kinds: Kinds, { query }: Queries, tell: Tell) {
  async function readGrantsOn(id: string) {
    const rows = await query<{ home: string; doc: StoredGrant }>(
      `select home, doc from record where parent = $1 and kind = 'EntityAccess' order by id`,
      [id],
    )
    return rows.map(({ home, doc }) => grantOf({ ...doc, workspace_id: home }))
  }

  async function findCircle(
    name: string,
    { id, place, author, doc }: Pick<WholeRow, 'id' | 'place' | 'author'> & { doc: Doc },
    above: Above,
    isNew = false,
  ) {
    const kind = kinds.get(name)
    const asks = kinds.askedBy(above.kind)
    const around: Circle = [
      ...(above.circle ?? []),
      ...(asks && asks !== kind.permissions.read ? [['ASKS', asks] satisfies Circle[0]] : []),
    ]
    if (place === id) return orNone(askedIn(around))
    const grants = isNew ? [] : await readGrantsOn(id)
    return orNone([...around, ...rulesOf({ ...kind.ownPeopleOf(doc, author), grants })])
  }

  /**
   * What lies in a record belongs to the same, unless it belonged to somebody else before. Where only its people are others, nobody
   * hears of what lies in it who gets as far there as before. What somebody keeps in it for themselves stays theirs, also if all of it was,
   * and what names its people itself stays with these, also if they were the same.
   */
  async function moveContents(id: string, before: Belonging, after: Belonging) {
    const placeOf = ({ home, partner, people, place }: Belonging) => [home, partner, people, place]
    const moves = JSON.stringify(placeOf(before)) !== JSON.stringify(placeOf(after))
    if (!moves && JSON.stringify(before.circle) === JSON.stringify(after.circle)) return
    const known = before.circle?.length ?? 0
    const kept = kinds.all().flatMap(({ name, home }) => (home === 'workspace' ? [] : name))
    const naming = kinds.all().flatMap(({ name, namesPeople }) => (namesPeople ? name : []))
    const moved = await query<Told>(
      `${inside} update record set home = $2, partner = $3, people = $4, place = $5,
        circle = nullif($6::text[] || circle[$7::int + 1:], '{}')
        ${moves ? `, revision = greatest(now(), revision + interval '1 ms')` : ''}
      from inside where record.id = inside.id and record.id <> $1
        and (home, partner, people, place) is not distinct from ($8::text, $9::text, $10::text[], $11::text)
        and kind <> all($12)
        and (people is null or kind <> all($13) or jsonb_typeof(doc->'member_emails') is distinct from 'array')
      returning ${toldColumns}`,
      [id, ...placeOf(after), after.circle, known, ...placeOf(before), kept, naming],
    )
    if (!moves) await lookAgain(id)
    for (const row of moved) {
      const circle = orNone([...(before.circle ?? []), ...(row.circle ?? []).slice(after.circle?.length ?? 0)])
      const earlier = { ...before, circle, parent: row.parent, readers: row.readers }
      // Which list they stand in changes only later.
      if (moves) tell('updated', { ...row, series: undefined }, earlier)
      else
        tell(
          'updated',
          { ...row, revision: later(row.revision), isOnlyReached: true },
          { ...earlier, series: row.series },
        )
    }
  }

  /** Whoever puts something into the record at this moment still sees the people of before: by then that is stored. */
  const lookAgain = (id: string) =>
    query(
      `insert into job (name, input, due) values ($1, jsonb_build_object('id', $2::text, 'since', now() - interval '1 minute'),
        now() + interval '2 seconds')`,
      [renewCircles.name, id],
    )

  const findAbove = async ({ parent }: Pick<WholeRow, 'parent'>): Promise<Above> =>
    (await query<Above>('select kind, place, circle from record where id = $1', [parent]))[0] ?? { circle: null }

  /** After something was granted on a record, or is no more. In a place this is for whoever works out who reaches it. */
  async function renewCircle(id: string) {
    const [before] = await query<WholeRow & Told>(
      `select kind, series, ${wholeRow} from record where id = $1 and place <> id for no key update`,
      [id],
    )
    if (!before) return
    const circle = await findCircle(before.kind, before, await findAbove(before))
    if (JSON.stringify(circle) === JSON.stringify(before.circle)) return
    await query('update record set circle = $2 where id = $1', [id, circle])
    const after = { ...before, circle, revision: later(before.revision), isOnlyReached: true }
    await moveContents(id, before, after)
    tell('updated', after, before)
  }

  /** The same for what was written in it since then, the outermost first. What stands for deleted records knows it by these. */
  async function renewInside({ id, since }: { id: string; since: string }) {
    const rows = await query<{ id: string }>(
      `with recursive inside as (
        select id inner_id, 1 depth from record where id = $1
        union all select id, depth + 1 from inside join record on parent = inner_id
      ) select id from inside join record on id = inner_id
      where revision >= $2 and id <> $1 and kind <> 'TrashItem' order by depth`,
      [id, since],
    )
    for (const each of rows) await renewCircle(each.id)
  }

  return { findAbove, findCircle, moveContents, renewCircle, renewInside }
}

export const serveCircles =
  (kinds: Kinds) =>
  (input: { id: string; since: string }, { change }: Pick<Working, 'change'>) =>
    change(({ queries }) => openCircles(kinds, queries, () => {}).renewInside(input))

const orNone = (circle: Circle) => (circle.length ? circle : null)
