import { expect, test } from 'vitest'
import { type Circle, type OwnPeople, reachInside, rulesOf } from '#common/access/circle.ts'
import { type Grant, type Level, levels, mostOf, type Person, type Place, reachOf } from '#common/access/reach.ts'
import { holds, outside } from '#server/core/reach/callers.ts'
import { reachSql } from '#server/core/records/belonging.ts'
import { openTestDoor } from '#tests/door.ts'

const { database } = await openTestDoor([])

/** The same numbers for each run, so that whatever fails can be tried again. */
function createRandom(seed = 7) {
  const next = () => (seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647
  return {
    chance: (share: number) => next() < share,
    one: <Value>(values: readonly Value[]) => values[Math.floor(next() * values.length)]!,
  }
}

const people: Person[] = [
  {
    email: 'bea',
    principals: ['USER:bea', 'WORKSPACE', 'MEMBERS', 'TEAM:1'],
    standing: 'EDIT',
    isOwner: false,
    permissions: {},
  },
  { email: 'dan', principals: ['USER:dan', 'WORKSPACE', 'MEMBERS', 'TEAM:2'], standing: 'MANAGE', isOwner: false },
  { email: 'gil', principals: ['USER:gil', 'WORKSPACE', 'TEAM:1'], standing: null, isOwner: false, permissions: {} },
  { email: 'pia', principals: ['USER:pia', 'TEAM:2'], standing: null, isOwner: false, isPartner: true },
  { email: 'una', principals: [], standing: null, isOwner: false },
]
const emails = people.map(({ email }) => email)

test('one record lets the same people in as if it were a place, and the database agrees', async () => {
  const { chance, one } = createRandom()
  const some = () => (chance(0.3) ? [one(emails)] : undefined)
  const cases = Array.from({ length: 3000 }, () => {
    const grantOn = (place: string): Grant => ({
      place,
      principal: one(['USER:bea', 'USER:gil', 'USER:dan', 'TEAM:1', 'TEAM:2', 'WORKSPACE']),
      level: one([...levels, 'DENY', 'NONE']),
    })
    const grantsOn = (place: string) => [0.6, 0.4, 0.2].flatMap(share => (chance(share) ? grantOn(place) : []))
    const places: Place[] = [
      { id: 'workspace', parent: null },
      { id: 'list', parent: 'workspace', isPrivate: chance(0.3), creator: one(emails), members: some() },
    ]
    const grants = chance(0.3) ? grantsOn('list') : []
    let circle: Circle = []
    for (const [id, parent] of [
      ['task', 'list'],
      ['subtask', 'task'],
    ] as const) {
      const own: OwnPeople = {
        author: one(emails),
        isPrivate: chance(0.3),
        members: some(),
        denied: some(),
        others: chance(0.3) ? one([...levels, 'NONE']) : undefined,
        admitsManagers: chance(0.2),
        grants: grantsOn(id),
      }
      const rules = rulesOf(own)
      circle = [...circle, ...rules]
      grants.push(...own.grants!)
      const { author: creator, ...place } = own
      places.push(rules.length ? { id, parent, creator, ...place } : { id, parent })
    }
    const person = one(people)
    const reach = reachOf(person, places, grants)
    const around = reach.get('list')
    return { circle, person, around, isPrivate: !!places[1]!.isPrivate, expected: reach.get('subtask') }
  })
  for (const { circle, person, around, isPrivate, ...wanted } of cases)
    expect({ circle, person, expected: reachInside(circle, person, around, isPrivate) }).toEqual({
      circle,
      person,
      ...wanted,
    })

  const rank = (level: Level | undefined) => levels.indexOf(level!) + 1
  const asked = cases.map(({ circle, person, around, isPrivate }) => ({
    circle,
    names: person.principals,
    around: rank(around),
    isPrivate,
    most: rank(mostOf(person) ?? 'MANAGE'),
  }))
  const rows = await database.query<{ level: number }>(
    `select held(circle, names, around, "isPrivate", most) "level"
    from jsonb_array_elements($1) with ordinality asked (asked, turn),
      jsonb_to_record(asked) as each (circle text[], names text[], around int, "isPrivate" boolean, most int) order by turn`,
    [JSON.stringify(asked)],
  )
  expect(rows.map(({ level }) => level)).toEqual(cases.map(({ expected }) => rank(expected)))

  // In a search, for each person in an open and in a private place.
  await database.query(
    `insert into record (kind, id, home, parent, place, circle, author, doc)
    select 'Task', 'case-' || turn, 'workspace', 'list', 'list', circle, 'ada', '{}'
    from jsonb_array_elements($1) with ordinality asked (asked, turn), jsonb_to_record(asked) as each (circle text[])`,
    [JSON.stringify(cases.map(({ circle }) => ({ circle: circle.length ? circle : null })))],
  )
  const homes = {
    home: 'workspace',
    asks: undefined,
    askedAnywhere: new Set<string>(),
    hasPeople: false,
    hasPartners: false,
    isOnlyNamed: false,
    admitsManagers: false,
  } as const
  for (const person of people)
    for (const around of [undefined, ...levels])
      for (const level of levels) {
        const sheltered = new Set(around === 'EDIT' ? ['list'] : [])
        const reach = new Map(around && [['list', around]])
        const caller = {
          ...outside('', person.email),
          ...person,
          permissions: {},
          workspace: 'workspace',
          reach,
          sheltered,
        }
        const values: unknown[] = []
        const sql = reachSql(caller, homes, level, value => `$${values.push(value)}`)
        const found = await database.query<{ id: string }>(
          `select id from record where id like 'case-%' and ${sql}`,
          values,
        )
        const where = { home: 'workspace', place: 'list', readers: null }
        const wanted = cases.flatMap(({ circle }, at) =>
          holds(caller, { ...where, circle }, level) ? `case-${at + 1}` : [],
        )
        expect(found.map(({ id }) => id).toSorted()).toEqual(wanted.toSorted())
      }
})
