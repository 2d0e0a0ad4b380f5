import { setTimeout } from 'node:timers/promises'
import { z } from 'zod'
import type { Rule } from '#server/core/access.ts'
import type { Feature } from '#server/core/feature.ts'
import { grants } from '#server/core/reach/grants.ts'
import { createKinds } from '#server/core/records/kinds.ts'
import { trashItems } from '#server/core/records/trashItems.ts'
import { readSettings } from '#server/core/settings.ts'
import { openTestDoor } from '#tests/door.ts'
import { sampleOf } from '#tests/samples.ts'

const features = Object.values(
  import.meta.glob<Feature>(['/server/**/feature.ts', '!/server/core/*'], { import: 'default', eager: true }),
)

export interface Call {
  name: string
  /** Such as "POST /functions/waterPlant", or "/plants plant:watch" for what is said over a live channel. */
  request: string
  input: z.ZodRawShape
  rules: Rule<unknown>[]
}

/** Whose examples: each lies in another one of the same world. */
export interface World {
  person: string
  workspace: string
  prefix: string
}
const adas: World = { person: 'ada', workspace: 'workspace', prefix: 'sample' }

/** The id of somebody's record of a kind, or of Ada's. */
export const idOf = (kind: string, { workspace, prefix } = adas) =>
  kind === 'Workspace' ? workspace : `${prefix}-${kind}`

const inWords = (name: string) => name.replace(/(?<=[a-z])(?=[A-Z])/g, '_').toLowerCase()

/**
 * Opens all that is registered, for tests that go through it: a new feature is tried out there without a word. `make` gives Ada,
 * or somebody else, a record of a kind, which lies in their record of another kind.
 */
export async function openEverything() {
  const opened = await openTestDoor(features)
  const calls: Call[] = []
  const messages: Call[] = []
  const kinds = createKinds()
  const samples = new Map<string, { fields: z.ZodRawShape; sample?: object }>()
  for (const { register } of [grants, trashItems, ...features])
    register({
      settings: readSettings({}),
      job: () => {},
      follow: () => {},
      pageSource: () => {},
      beside: () => {},
      operations: () => [],
      programPaths: () => [],
      message: (name, { input, access }) =>
        messages.push({ name, request: name, input, rules: access === 'inside' ? [] : [access].flat() }),
      record(name, rules) {
        kinds.register(name, rules)
        samples.set(name, rules as never)
      },
      function: (name, { input, access }) =>
        calls.push({ name, request: `POST /functions/${name}`, input, rules: [access].flat() }),
      path: (name, { input, access }) => calls.push({ name, request: name, input, rules: [access].flat() }),
    })

  // Regular jobs stand still: what they change would look like the work of a call. They are planned once the door is ready.
  await opened.door.ready()
  const rest = () => opened.database.query(`update job set due = 'infinity' where id = name and not begun`)
  const areStill = async () => {
    await opened.door.lookForJobs() // a look that is under way may have found one before it came to rest
    return opened.database.query(`select from job where id = name having bool_and(due = 'infinity')`)
  }
  for (await rest(); !(await areStill()).length; await rest()) await setTimeout(20)

  const made = new Map<string, Promise<Record<string, unknown>>>()
  function make(name: string, world = adas) {
    const id = idOf(name, world)
    const record = made.get(id) ?? (name === 'Workspace' ? Promise.resolve({}) : create(name, world))
    made.set(id, record)
    return record
  }

  async function create(name: string, world: World) {
    try {
      const { fields, sample = {} } = samples.get(name)!
      const record: Record<string, unknown> = { ...(sampleOf(z.object(fields)) as object), id: idOf(name, world) }
      for (const [above, field] of kinds.get(name).parents ?? [])
        if (field in record) record[field] = idOf(above, world)
      Object.assign(record, JSON.parse(JSON.stringify(sample).replaceAll('"sample-', `"${world.prefix}-`)))
      const [above] = kinds.get(name).claimOf(record).parent ?? []
      if (above) await make(above, world)
      await opened.door.change({ account: world.person, email: `${world.person}@example.com` }, c =>
        c.systemIn(world.workspace).create(name as never, record as never),
      )
      return record
    } catch (error) {
      const advice = `The schemas of ${name} do not say enough to try it out. Please add to its registration what is missing:`
      throw new Error(`${advice}\n  sample: { color: '#fff', list_id: 'sample-List' }\n${String(error)}`, {
        cause: error,
      })
    }
  }

  /** What a call could be sent, with the ids of Ada's records. `isFull`: also where it need not name any. */
  function inputOf({ input, rules }: Call, isFull = false) {
    const values = sampleOf(z.object(input)) as Record<string, string>
    for (const field of Object.keys(isFull ? input : values)) {
      // Such as a List for "source_list_id" or "listId".
      const kind = [...samples.keys()].find(name => `_${inWords(field)}`.endsWith(`_${inWords(name)}_id`))
      if (kind) values[field] = idOf(kind)
    }
    for (const { about } of rules) if (about) values[about[1]] = idOf(about[0])
    return values
  }

  /** The same as a request, with what its path wants in it. */
  function fill(request: string, values: Record<string, string>): [request: string, payload?: object] {
    const address = request.replace(/:(\w+)/g, (_, field) => encodeURIComponent(values[field]!))
    return address.startsWith('GET') ? [`${address}?${new URLSearchParams(values)}`] : [address, values]
  }

  /** Has Ada's records say "A secret", which stands in nothing that anybody sends. */
  const markSecrets = () =>
    opened.database.query(
      `update record set doc = replace(doc::text, 'A sample', 'A secret')::jsonb where id like 'sample-%'`,
    )

  /** What Ada's records hold now, each in a few letters, but for what the server notes at any moment of drives and of the DNS. */
  async function readRecords() {
    const rows = await opened.database.query<{ id: string; held: string }>(
      `select id, md5(concat(doc - '{observations,observedAt}'::text[], parent, place, people, readers, circle)) held from record
      where id like 'sample-%' and author = 'ada@example.com' and kind not in ('DocumentConnection', 'StorageTarget')`,
    )
    return new Map(rows.map(({ id, held }) => [id, held]))
  }
  return { ...opened, calls, messages, kinds, samples, make, inputOf, fill, markSecrets, readRecords }
}
