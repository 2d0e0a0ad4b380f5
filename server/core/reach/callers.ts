import { type Circle, lacks, reachInside } from '#common/access/circle.ts'
import type { Permissions } from '#common/access/permissions.ts'
import { allows, type Level, type Person } from '#common/access/reach.ts'
import type { Standing } from '#common/access/standing.ts'
import type { Cause } from '#common/core/history.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import { findSession } from '#server/core/accounts/sessions.ts'
import type { Database, Queries } from '#server/core/database/database.ts'
import { inBatches } from '#server/core/database/inBatches.ts'
import { forbidden } from '#server/core/errors.ts'
import { findPartners, findPartnerWorkspaces, findPeople, findWorkspaces } from '#server/core/reach/people.ts'
import { readReach } from '#server/core/reach/places.ts'
import { refuseSuspended } from '#server/core/reach/suspension.ts'

/** Who is calling, in which workspace, and what they may reach there. */
export interface Caller extends Person {
  account: string
  workspace: string
  permissions: Permissions
  reach: Map<string, Level>
  /** Where the owner holds no more than `reach` says: private conversations, and what nobody may change for now. */
  closed: ReadonlySet<string>
  /** From a partner's workspace: see `findPartners`. */
  isPartner?: true
  /** All places of the workspace, each with the one around it, whether or not this person reaches them. */
  around: ReadonlyMap<string, string | null>
  /** Those that are private, or lie in such a one: a private record in them takes over their people. */
  sheltered: ReadonlySet<string>
  /** Those in which nobody changes anything for now. */
  readOnly: ReadonlySet<string>
  /** For what a function does beyond the rights of its caller. */
  isSystem?: boolean
  /** What has led to the call, if they do not just do it themselves. */
  cause?: Cause
  /** By whose doing a job works that has nobody's name: see `of` in jobs.ts. */
  starter?: string
  /** Of a system in another workspace: who has asked for it, with their own rights in their own one. */
  asker?: Caller
}

/** Somebody who is in no workspace, and with nothing but their own at hand. */
export const outside = (account: string, email: string): Caller => ({
  account,
  email,
  workspace: '',
  principals: [],
  standing: null,
  isOwner: false,
  permissions: {},
  reach: new Map(),
  closed: new Set(),
  around: new Map(),
  sheltered: new Set(),
  readOnly: new Set(),
})

/** The system itself, in one workspace. */
export const systemOf = (workspace: string): Caller => ({
  ...outside('', ''),
  workspace,
  isOwner: true,
  isSystem: true,
})

/** Who may hear of something: the people of a place in a workspace, as far as its own let them, or just one account. */
export interface Whereabouts {
  home: string
  place: string | null
  readers: string[] | null
  circle?: Circle | null
}

export function holds(caller: Caller, { home, place, readers, circle }: Whereabouts, level: Level) {
  if (home !== caller.account && home !== caller.workspace) return false
  if (circle && !caller.isSystem && lacks(circle, caller)) return false
  if (home === caller.account || (caller.isOwner && !caller.closed.has(place ?? ''))) return true
  return (
    allows(reachOn(caller, place ?? '', circle), level) ||
    (level === 'VIEW' && !!readers?.some(reader => caller.principals.includes(reader)))
  )
}

function reachOn(caller: Caller, place: string, circle: Circle | null | undefined) {
  const around = caller.reach.get(place)
  if (!circle || caller.isOwner) return around
  const held = reachInside(circle, caller, around, caller.sheltered.has(place))
  return held && caller.readOnly.has(place) ? 'VIEW' : held
}

/** Somebody in a workspace, of which `around` says who reaches what. */
export function toCaller(
  { isSuspended, ...person }: Standing & { email: string },
  own: Pick<Caller, 'account' | 'workspace'>,
  { reachOf, surroundings }: Awaited<ReturnType<typeof readReach>>,
): Caller {
  const reach = reachOf(person)
  const caller = { ...person, ...own, reach, ...surroundings }
  if (!isSuspended) return caller
  return {
    ...caller,
    reach: new Map([...reach.keys()].map(place => [place, 'VIEW'])),
    readOnly: new Set(surroundings.around.keys()),
  }
}

type Somebody = Pick<Caller, 'account' | 'email'>

/**
 * Reads something once for all who ask. Who has it read in their own share of the database may wait long for that, and nobody else does:
 * until it is there, others read it anew.
 */
function readOnce<Answer>(read: (queries: Queries) => Promise<Answer>) {
  let last: { answer: Promise<Answer>; isForAll: boolean } | undefined
  return (queries: Queries, isForAll: boolean) => {
    if (last && (last.isForAll || !isForAll)) return last.answer
    const next = { answer: read(queries), isForAll }
    last = next
    next.answer.then(
      () => (next.isForAll = true),
      () => last === next && (last = undefined), // the next one who asks tries again
    )
    return next.answer
  }
}

/** Whoever comes to one that has rested for longer waits until it is read again. */
const KEPT_WORKSPACES = 2000

/** All that decides who reaches what in a workspace, as it was after so many changes to it. */
interface Known {
  access: number
  find: (person: Somebody, options?: { asPartner?: boolean; share?: Queries }) => Promise<Caller | undefined>
  /** The workspaces that share something with this one. */
  findPartners: (share?: Queries) => Promise<string[]>
}

/**
 * Finds out who a token stands for. What people reach is worked out once for each change to it, whoever asks: a change may
 * concern everybody who has a page open.
 */
export function createCallers(database: Database) {
  const workspaces = new Map<string, Known>()

  function know(workspace: string, access: number): Known {
    const read = readOnce(queries => readReach(queries, workspace))
    const readPartners = readOnce(queries => findPartnerWorkspaces(queries, workspace))
    const callers = new Map<string, Promise<Caller | undefined>>()
    const work = async (people: { person: Somebody; asPartner: boolean }[], share?: Queries) => {
      const queries = share ?? database
      const accounts = people.map(({ person }) => person.account)
      const [around, members] = await Promise.all([read(queries, !share), findPeople(queries, accounts, workspace)])
      const isWanted = people.map(({ asPartner }, at) => asPartner || !members[at])
      const partners = isWanted.includes(true) ? await findPartners(queries, accounts, workspace) : []
      return people.map(({ person: { account, email } }, at) => {
        const standing = isWanted[at] ? partners[at] : members[at]
        return standing ? toCaller({ ...standing, email }, { account, workspace }, around) : undefined
      })
    }
    const workTogether = inBatches(work)
    const find: Known['find'] = (person, { asPartner = false, share } = {}) => {
      const key = `${person.account} ${asPartner}`
      const known = callers.get(key)
      if (known) return known
      const asked = { person, asPartner }
      const caller = share ? work([asked], share).then(([found]) => found) : workTogether(asked)
      callers.set(key, caller)
      caller.then(
        found => found ?? callers.delete(key),
        () => callers.delete(key),
      )
      return caller
    }
    return { access, find, findPartners: share => readPartners(share ?? database, !share) }
  }

  /** `access` is the number of changes until now to who reaches what in the workspace. */
  function enter(workspace: string, access: number) {
    let known = workspaces.get(workspace)
    // What was read after a later change holds for this one too.
    if (!known || known.access < access) known = know(workspace, access)
    setWithLimit(workspaces, workspace, known, KEPT_WORKSPACES)
    return known
  }

  async function enterAll(ids: string[], { query }: Queries = database) {
    if (!ids.length) return []
    const homes = await query<{ id: string; access: number }>('select id, access from home where id = any($1)', [ids])
    const accessOf = new Map(homes.map(({ id, access }) => [id, access]))
    return ids.map(id => enter(id, accessOf.get(id) ?? 0))
  }

  const findAll = async (ids: string[], person: Somebody, how: Parameters<Known['find']>[1] = {}) => {
    const callers = await Promise.all((await enterAll(ids, how.share)).map(({ find }) => find(person, how)))
    return callers.filter(caller => !!caller)
  }

  return {
    /** Somebody with the rights that they have now, for whoever works in their name. Nothing if they do not belong there. */
    findMember: async (person: Somebody, workspace: string) => (await findAll([workspace], person))[0],

    findCaller: async (token: string, workspace: string) => {
      const { account, email, access } = await findSession(database, token, workspace)
      const caller = await enter(workspace, access).find({ account, email })
      if (caller) return caller
      await refuseSuspended(database, account, workspace)
      throw forbidden()
    },

    /**
     * The caller, and who they are in the workspaces with which theirs shares something: what they reach there stands among
     * the records of their own.
     */
    withPartners: async (caller: Caller) => {
      const others = (await workspaces.get(caller.workspace)?.findPartners()) ?? []
      return caller.isPartner || !others.length
        ? [caller]
        : [caller, ...(await findAll(others, caller, { asPartner: true }))]
    },

    /**
     * The same person in each workspace to which they belong or that shares something with one, and at least outside of them. These may be
     * very many: it takes their own share of the database.
     */
    findEverywhere: async ({ account, email }: Caller) => {
      if (!account) return [outside(account, email)]
      const share = database.for(account)
      const ids = await findWorkspaces(share, account)
      const homes = await enterAll(ids, share)
      const shared = new Set((await Promise.all(homes.map(home => home.findPartners(share)))).flat())
      const partners = [...shared].filter(id => !ids.includes(id))
      return [outside(account, email), ...(await findAll([...ids, ...partners], { account, email }, { share }))]
    },
  }
}
export type Callers = ReturnType<typeof createCallers>
