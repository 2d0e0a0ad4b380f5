import type { Queries } from '#server/core/database/database.ts'
import { type Caller, outside } from '#server/core/reach/callers.ts'
import { findUnseen, type Held, isFromOutside, valuesOf } from '#server/core/records/fieldValues.ts'
import type { HandOut } from '#server/core/records/hiding.ts'
import type { RecordKind } from '#server/core/records/kinds.ts'

const isPlain = (value: unknown): value is Record<string, unknown> =>
  !!value && typeof value === 'object' && [Object.prototype, null].includes(Object.getPrototypeOf(value))

/**
 * What a call answers goes to its caller, whoever has read it for them: as the system or as somebody else, a function gets records with
 * fields that are hidden from this person. They are remembered here until it answers.
 */
export function leaveOutHidden(caller: Caller, findEverywhere: (caller: Caller) => Promise<Caller[]>) {
  const records = new WeakMap<object, { kind: RecordKind; home: string }>()
  let isAny = false
  let isElsewhere = false

  /** What stands in custom fields, as far as somebody else has read it. */
  const held: Held[] = []
  const liesElsewhere = ({ home }: Pick<Held, 'home'>) => !!home && home !== caller.workspace
  const handOut: HandOut = (kind, rows, readers) => {
    const isOwn = readers?.some(({ account, isSystem }) => account === caller.account && !isSystem)
    const some =
      kind.valueFields.length && !isOwn ? rows.filter(row => liesElsewhere(row) || isFromOutside(caller)) : []
    for (const each of valuesOf(kind, some)) held.push(each)
    isElsewhere ||= some.some(liesElsewhere)
    if (!kind.hides) return
    const hidden = kind.hiddenFrom(caller)
    for (const { home, doc } of rows) {
      if (!home || (home === caller.workspace && !hidden.some(field => doc[field] !== undefined))) continue
      records.set(doc, { kind, home })
      isAny = true
      isElsewhere ||= home !== caller.workspace
    }
  }

  async function from(answer: unknown, queries: Queries) {
    if (!isAny && !held.length) return answer
    const callers = new Map(
      [caller, ...(isElsewhere ? await findEverywhere(caller) : [])].map(each => [each.workspace, each]),
    )
    /** Somebody without a role there is asked about too. */
    const callerIn = (workspace: string) => {
      const known = callers.get(workspace) ?? { ...outside(caller.account, caller.email), workspace }
      callers.set(workspace, known)
      return known
    }
    const homes = new Set(held.map(({ home }) => home!))
    const unseen = await findUnseen([...homes].map(callerIn), held, queries)
    // A copy of what changes: the function may go on with its own.
    const leaveOut = (value: unknown): unknown => {
      if (Array.isArray(value)) {
        const left = value.map(leaveOut)
        return left.some((each, at) => each !== value[at]) ? left : value
      }
      if (!isPlain(value)) return value
      const { kind, home = '' } = records.get(value) ?? {}
      const hidden = unseen.get(value) ?? kind?.hiddenFrom(callerIn(home)) ?? []
      const fields = Object.entries(value)
      const left = fields.flatMap(([field, held]) => (hidden.includes(field) ? [] : [[field, leaveOut(held)] as const]))
      const isSame = left.length === fields.length && left.every(([field, held]) => held === value[field])
      return isSame ? value : Object.fromEntries(left)
    }
    return leaveOut(answer)
  }
  return { handOut, from }
}
