import { normalizeEmails } from '#common/access/principals.ts'
import { isSame } from '#common/core/isSame.ts'
import { planOnce } from '#server/core/database/exchange.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden, idInUse, wrongInput } from '#server/core/errors.ts'
import { namedFiles } from '#server/core/files/namedFiles.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import { findAccounts } from '#server/core/reach/people.ts'
import { type Belonging, mayReach, mayRead } from '#server/core/records/belonging.ts'
import { findChanged } from '#server/core/records/findChanged.ts'
import { checkNewId } from '#server/core/records/fixedId.ts'
import type { Foresighted } from '#server/core/records/foresee.ts'
import { handDown } from '#server/core/records/handDown.ts'
import { type HandOut, showTo } from '#server/core/records/hiding.ts'
import { keepHistory } from '#server/core/records/history.ts'
import { type Claim, type Doc, type Kinds, type RecordKind } from '#server/core/records/kinds.ts'
import { toRecord, type WholeRow, wholeRow } from '#server/core/records/reader.ts'
import { crossesBorder, isSheltered } from '#server/core/records/surroundings.ts'
import { inside, later, type Order, type Told, toldColumns } from '#server/core/records/told.ts'
import { openTrash } from '#server/core/records/trash.ts'
import { type Note, openWriting } from '#server/core/records/writing.ts'

type Place = Belonging & { parent: string | null }

/** What decides who reaches a place, so that only those who manage it may change this. */
const gates = [
  'owner_email',
  'is_private',
  'inherit_access',
  'is_read_only',
  'member_emails',
  'direct_member_emails',
  'denied_member_emails',
  'allowedUserIds',
  'allowedTeamIds',
]

interface CreateOptions {
  order?: Order
  after?: string | null
  created?: string | null
  within?: object
  isFree?: boolean
}

// PostgreSQL keeps long texts compressed: given the same again, it takes them for others and enters the record into all indexes.
const updateRecord = planOnce(
  `update record set doc = doc || $2, revision = $3, updated = $3, keys = $4,
    words = case when words is distinct from $5 then $5 else words end, readers = $6, home = $7, partner = $8,
    people = $9, parent = $10, place = $11, series = $12, open = $13, circle = $14 where id = $1`,
)

/** The rows of records that a write has answered. */
const rowOf = new WeakMap<object, WholeRow>()

/** The records as one caller may change them, within a transaction. `note` hears of every change. */
export function openWriter(kinds: Kinds, caller: Caller, queries: Foresighted, note: Note, handOut?: HandOut) {
  const { query, send } = queries
  const writing = openWriting(kinds, caller, queries, note, handOut)
  const { reader, mayWrite, isPermitted, take, takeAll, put, tell, tally, findAbove, findCircle, moveContents } =
    writing

  async function answer(kind: RecordKind, row: WholeRow) {
    await showTo(kinds, [caller], kind, [row], queries, handOut)
    const record = toRecord(row)
    rowOf.set(record, row)
    return record
  }

  /** A copy with all fields, from which new values are worked out: one that is hidden from the caller must not count as empty. */
  function toWhole(kind: RecordKind, row: WholeRow) {
    const copy = { ...row, doc: { ...row.doc } }
    handOut?.(kind, [copy])
    return toRecord(copy)
  }

  /** To whom a record belongs that says this, and where it lies, if the caller may put it there. */
  async function settle(
    kind: RecordKind,
    id: string,
    claim: Claim,
    doc: Doc,
    { before, around }: { before?: WholeRow; around?: WholeRow } = {},
  ): Promise<Place> {
    const [parentKind, parent = null] = claim.parent ?? []
    const workspace = caller.workspace
    let above: Belonging = {
      home: workspace,
      partner: null,
      people: null,
      place: workspace,
      readers: null,
      circle: null,
    }
    if (parent) {
      // No more of that row than this: it is laid over the row of the record.
      const { home, partner, people, place, readers, circle } =
        around?.id === parent ? around : await reader.check(parentKind!, parent, undefined, 'for key share')
      above = { home, partner, people, place, readers, circle }
    }
    if (parentKind && !mayWrite(kind, above)) throw forbidden()
    if (kind.name === 'EntityAccess' && kinds.get(parentKind!).takesNoGrants) throw forbidden()

    const readers = kind.isReadWithParent ? above.readers : null
    const place = { ...above, readers, circle: null, parent: parentKind === 'Workspace' ? workspace : parent }
    if (claim.workspaces) {
      if (!claim.workspaces.includes(workspace)) throw forbidden()
      const [home, partner] = claim.workspaces
      return { ...place, home, partner, place: null }
    }
    if (claim.people) {
      const people = await findAccounts(queries, [...claim.people, claim.keeper ?? before?.author ?? caller.email])
      return { ...place, home: null, people, place: null }
    }
    if (claim.isPersonal) {
      const author = before ? (before.people ?? (await findAccounts(queries, [before.author]))) : [caller.account]
      return { ...place, home: kind.home === 'account' ? null : above.home, people: author, place: null }
    }
    const isPlace = above.place && (claim.isPlace || before?.place === id)
    // Its people would count for nothing there.
    if (claim.isPlace && above.circle?.some(([what]) => what !== 'ASKS'))
      throw new Error(`${kind.name} is a place, so it has to lie in one.`)
    const own = { id, doc, author: before?.author ?? caller.email, place: isPlace ? id : above.place }
    const circle = await findCircle(kind.name, own, { kind: parentKind, circle: above.circle }, !before)
    return { ...place, place: own.place, circle }
  }

  /**
   * What is private in an open place, or moves from one to another, keeps its own people, whatever becomes of what is around it: it takes over
   * nobody from there. Whoever opens it takes that back.
   */
  async function standApart(
    kind: RecordKind,
    { parent, people, isPersonal }: Claim,
    doc: Doc,
    { fields = doc, from }: { fields?: Doc; from?: string | null } = {},
  ): Promise<Doc> {
    const isSet = fields.is_private !== undefined
    if (!kind.canStandApart || (!isSet && !from)) return {}
    if (!doc.is_private) return isSet && doc.inherit_access === false ? { inherit_access: null } : {}
    if (people || isPersonal || typeof doc.inherit_access === 'boolean') return {}
    const to = parent?.[1] || caller.workspace
    // What becomes a place, or is one no more, stays where it is.
    if (!from || from === to || !(await crossesBorder(queries, { from, to })))
      return (await isSheltered(queries, to)) ? {} : { inherit_access: false }
    // Whoever moves it has perhaps reached it with the others there.
    const members = [...((doc.member_emails as string[] | undefined) ?? []), caller.email]
    return {
      inherit_access: false,
      ...((await isSheltered(queries, from)) && { member_emails: normalizeEmails(members) }),
    }
  }

  const isForSome = ({ is_private, inherit_access }: Doc) => !!is_private || inherit_access === false
  const isOpenIn = async (doc: Doc, parent: string | null) =>
    !isForSome(doc) && !(parent && (await isSheltered(queries, parent)))

  const handedDownTo = (kind: RecordKind, { parent }: Claim) =>
    parent?.[1] ? kinds.get(parent[0]).handsDown.filter(kind.isHandedDown) : []

  /** A list is in the space of its folder: whoever could say otherwise would work with a space that they may not see. */
  async function checkHandedDown(kind: RecordKind, claim: Claim, doc: Doc) {
    const fields = handedDownTo(kind, claim).filter(field => field in doc)
    if (caller.isSystem || !fields.length) return
    const around = await reader.check(...claim.parent!)
    if (fields.some(field => (doc[field] ?? null) !== (around.doc[field] ?? null)))
      throw wrongInput(`What it lies in has another ${fields.join(' or ')}.`)
  }

  /** Those whom a record names now also read what is read with it. Nobody is told: they see the record itself come or go. */
  function admit(id: string, readers: string[] | null) {
    const kindsInside = kinds.all().flatMap(kind => (kind.isReadWithParent ? kind.name : []))
    send(
      `with recursive inside as (
        select $1::text id union select record.id from inside join record on parent = inside.id where kind = any($2)
      ) update record set readers = $3 from inside where record.id = inside.id and record.id <> $1`,
      [id, kindsInside, readers],
    )
  }

  /** Changes a record whose row this transaction holds. */
  async function store(
    kind: RecordKind,
    before: WholeRow,
    change: object | ((record: object) => object),
    order?: Order,
  ) {
    const { id } = before
    const { name } = kind
    const patch = typeof change === 'function' ? await change(toWhole(kind, before)) : change
    const fields = kind.accept(patch, { isNew: false, isSystem: caller.isSystem })
    if (Object.keys(fields).length === 0) return answer(kind, before)
    const doc: Doc = Object.assign({}, before.doc, fields)
    const claim = kind.claimOf(doc)
    const isPlace = before.place === id || claim.isPlace
    const earlierOwn = kind.ownPeopleOf(before.doc, before.author)
    const opens = (isPlace || kind.canBePrivate) && gates.some(field => !isSame(doc[field], before.doc[field]))
    const isOwn = !isPlace && before.author === caller.email
    if (opens && !mayReach(caller, before, isOwn ? 'EDIT' : 'MANAGE')) throw forbidden()

    const moves = !isSame(claim, kind.claimOf(before.doc))
    const apart = await standApart(kind, claim, doc, { fields, from: moves ? before.parent : null })
    for (const part of [fields, doc]) Object.assign(part, apart)
    const own = kind.ownPeopleOf(doc, before.author)
    const named = kind.isReadWithParent ? before.readers : kind.readersOf(doc)
    const revision = later(before.revision, order)
    const row: WholeRow = { ...before, doc, readers: named, revision, updated: revision }
    if (moves || handedDownTo(kind, claim).some(field => !isSame(doc[field], before.doc[field])))
      await checkHandedDown(kind, claim, doc)
    if (moves) {
      // Two that are moved into each other at once would each find the other one outside.
      if (claim.parent?.[0] === name) await waitForTurn(queries, `moves of ${name} in ${caller.workspace}`)
      const way = { from: before.parent, to: claim.parent?.[1], countsGuests: true }
      if (kind.isAlwaysPlace && !mayReach(caller, before, 'MANAGE') && (await crossesBorder(queries, way)))
        throw forbidden()
      const around = await settle(kind, id, claim, doc, { before })
      Object.assign(row, around, { readers: kind.readersOf(doc) ?? around.readers })
      const [loop] = await query(`${inside} select from inside where id = $2`, [id, row.parent])
      if (loop) throw wrongInput('Nothing can lie in itself.')
      await moveContents(id, before, row)
      for (const field of kind.handsDown)
        if (!isSame(doc[field], before.doc[field]))
          handDown(kinds, send, id, { field, value: doc[field], earlier: before.doc[field] })
    } else if (before.place && !isSame(own, earlierOwn)) {
      row.circle = await findCircle(name, row, await findAbove(row))
      await moveContents(id, before, row)
    }
    if (!isSame(row.readers, before.readers)) admit(id, row.readers)
    const files = await namedFiles(kinds, caller, queries, { id, doc, before: before.doc })
    const { series, open, keys, words } = kind.findableBy(doc, files)
    const { readers, circle, home, partner, people, parent, place } = row
    const where = [readers, home, partner, people, parent, place]
    send(updateRecord, [id, JSON.stringify(fields), revision, keys, words, ...where, series, open, circle])
    // Whatever is private in it keeps its own people, if it was open until now, or is from now on.
    if (isPlace && (moves || isForSome(doc) !== isForSome(before.doc)))
      if ((await isOpenIn(before.doc, before.parent)) || (await isOpenIn(doc, parent)))
        send('select keep_apart(array[$1])', [id])
    const earlier = { series: kind.seriesOf(before.doc), ...before }
    const changed = findChanged(before.doc, fields)
    keepHistory(queries, kind, caller, row, changed)
    tell('updated', { kind: name, series, changed, ...row }, earlier, isPlace && (moves || opens))
    await tally(name, before, row)
    return answer(kind, row)
  }

  const changes = {
    /** Has pages that show a record read it again. */
    async renew(name: string, id: string) {
      const [row] = await query<Told>(`select ${toldColumns} from record where id = $1 and kind = $2`, [id, name])
      if (row) tell('updated', { ...row, isBeside: true }, row, false)
    },

    async create(
      name: string,
      { id: wanted, ...fields }: { id?: string },
      { after, created, within, isFree, order }: CreateOptions = {},
    ) {
      const id = wanted ?? crypto.randomUUID()
      const kind = kinds.get(name)
      // What lies in nothing has no place of which somebody could lack the level.
      const isClosed = kind.write === 'SYSTEM' && !caller.isSystem
      if (isClosed || !isPermitted(kind, 'create')) throw forbidden()
      if (!caller.isSystem) checkNewId(id)
      const doc = kind.accept(fields, { isNew: true, isSystem: caller.isSystem })
      const claim = kind.claimOf(doc)
      if (doc.is_private) Object.assign(doc, await standApart(kind, claim, doc))
      await checkHandedDown(kind, claim, doc)
      const place = await settle(kind, id, claim, doc, { around: within && rowOf.get(within) })
      const readers = kind.readersOf(doc) ?? place.readers
      const now = later(after ?? '1970-01-01', order)
      const row: WholeRow = {
        ...place,
        id,
        readers,
        author: caller.email,
        revision: now,
        updated: now,
        created: (caller.isSystem && created) || now,
        doc,
      }
      // Who waits for the answer to each has their records in turn: a list shows them in the order of their instants.
      if (await put(name, row, (!wanted || isFree) && !!within)) {
        // What they reach was worked out before this change, which may go on in the place that it has made.
        if (row.place === id && !caller.isOwner) caller.reach = new Map(caller.reach).set(id, 'MANAGE')
        return answer(kind, row)
      }
      // Whoever never got the answer sends the same again.
      const [earlier] = await query<WholeRow>(
        `select ${wholeRow} from record where kind = $1 and author = $2 and (id = $3 or request = $4)`,
        [name, row.author, id, doc.client_request_id],
      )
      if (!earlier || !mayRead(caller, kind, earlier)) throw idInUse()
      return answer(kind, earlier)
    },

    /** With the revision that the patch is based on, it is refused if the record has changed since. */
    async update(
      name: string,
      id: string,
      change: object | ((record: object) => object),
      base?: string,
      order?: Order,
    ) {
      const kind = kinds.get(name)
      if (!isPermitted(kind, 'change')) throw forbidden()
      return store(kind, await take(kind, id, 'for no key update', base), change, order)
    },

    async updateAll(name: string, patches: ReadonlyMap<string, object>) {
      const kind = kinds.get(name)
      if (!isPermitted(kind, 'change')) throw forbidden()
      for (const row of await takeAll(kind, [...patches.keys()])) await store(kind, row, patches.get(row.id)!)
    },
  }
  // Written as one object with "...reader", this takes V8 thirty times as long, and every call makes one.
  return Object.assign(changes, reader, openTrash(writing))
}
export type Writer = ReturnType<typeof openWriter>
