import { groupBy } from '#common/core/groupBy.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import { readSharingRules } from '#server/admin/shared/workspaceRules.ts'
import { anyone, type Rule } from '#server/core/access.ts'
import { readAccounts } from '#server/core/accounts/accounts.ts'
import type { RateLimit } from '#server/core/accounts/createRateLimit.ts'
import { newToken } from '#server/core/accounts/links.ts'
import { linkExpired } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'
import { publicLinksClosed } from '#server/sharing/errors.ts'
import { deleteLinks, findLink, listLinks, type PublicLink, storeLinks } from '#server/sharing/queries.ts'

interface NewLink<K extends Kind> {
  /** What it is for, such as "quotation". It opens nothing else. */
  purpose: string
  kind: K
  record: Pick<RecordOf<K>, 'id' | 'workspace_id'>
  /**
   * What a colleague shares also goes by the rules of the workspace, and by what that colleague may read by now. What the business
   * sends, such as a quotation or a way to opt out, outlasts both.
   */
  from: 'colleague' | 'business'
  /** Otherwise it works until somebody ends it. */
  until?: Date
  /** What else the link says, such as that files may be saved. */
  options?: object
  token?: string
}

/**
 * Makes a link with which somebody outside opens a record, for as long as that is there. Answers the token that stands in its address:
 * only the hash is kept, so nobody can read it again. Whoever calls this asks first whether the person may.
 */
export async function makePublicLink<K extends Kind>(
  c: Changing,
  { kind, record, from, purpose, until, options = {}, token = newToken() }: NewLink<K>,
) {
  const home = record.workspace_id ?? ''
  const isTheirs = from === 'colleague'
  if (isTheirs) {
    const rules = await readSharingRules(c, home)
    if (rules.block_public_sharing || rules.private_attachment_links) throw publicLinksClosed()
  }
  const about = { purpose, home, kind, record: record.id }
  const link = { ...about, maker: c.caller.account, isTheirs, until: until ?? null }
  await storeLinks(c.queries, link, [{ token, options }])
  await c.systemIn(home).renew(kind, record.id)
  return token
}

/**
 * Makes many links to one record that the business sends, such as one for each reader of a mail, and answers their tokens. No page lists
 * these, so none reads the record again.
 */
export async function makePublicLinks<K extends Kind>(
  c: Pick<Changing, 'queries'>,
  { kind, record, purpose, until }: Omit<NewLink<K>, 'from' | 'options' | 'token'>,
  options: readonly object[],
) {
  const links = options.map(each => ({ token: newToken(), options: each }))
  const about = { purpose, home: record.workspace_id ?? '', kind, record: record.id }
  await storeLinks(c.queries, { ...about, maker: '', isTheirs: false, until: until ?? null }, links)
  return links.map(({ token }) => token)
}

/** The links to a record, or to several, that still work. Pages read the record again when one is made or ended. */
export const listPublicLinks = ({ queries }: Pick<Reading, 'queries'>, purpose: string, records: string | string[]) =>
  listLinks(queries, purpose, [records].flat())

/** Whether there is such a link, which still works. */
export const hasPublicLink = async ({ queries }: Pick<Reading, 'queries'>, purpose: string, token: string) =>
  !!(await findLink(queries, purpose, token))

/** Ends these links. Who uses one only once ends it then, and goes on if this answers 1: somebody else may have been faster. */
export async function endPublicLinks(c: Changing, links: { id: string }[]) {
  const ended = await deleteLinks(
    c.queries,
    links.map(({ id }) => id),
  )
  for (const { home, kind, record } of ended) await c.systemIn(home).renew(kind, record)
  return ended.length
}

interface OpenedLink<K extends Kind, Options extends object> {
  id: string
  workspace: string
  kind: K
  record: RecordOf<K>
  options: Options
  /** Reads what may be shown: what the colleague reads who has shared it, or all of the workspace for what the business has sent. */
  own: Pick<Reading, 'get' | 'list' | 'page'>
  /** That colleague. */
  maker?: Caller
}

type Opened = OpenedLink<Kind, object>
const opened = new WeakMap<object, Map<string, Promise<Opened>>>()

/** What a link opens. Whatever is wrong with it, the answer is the same. After `byLink` this asks nothing again. */
export function openPublicLink<K extends Kind, Options extends object = object>(
  c: Reading,
  purpose: string,
  token: string,
) {
  const known = opened.get(c) ?? new Map<string, Promise<Opened>>()
  opened.set(c, known)
  const key = `${purpose} ${token}`
  const link = known.get(key) ?? open(c, purpose, token)
  known.set(key, link)
  return link as Promise<OpenedLink<K, Options>>
}

async function open(c: Reading, purpose: string, token: string): Promise<Opened> {
  const link = await findLink(c.queries, purpose, token)
  if (!link) throw linkExpired()
  const { id, home: workspace, kind, options } = link
  const maker = link.isTheirs ? await findMaker(c, link) : undefined
  if (link.isTheirs ? !maker : await isSuspended(c.queries, workspace)) throw linkExpired()
  const own = maker ? c.as(maker) : c.systemIn(workspace)
  const [record] = await own.list(kind, { query: { id: link.record }, limit: 1 })
  if (!record) throw linkExpired()
  return { id, workspace, kind, record, options, own, maker }
}

/** Whoever has shared something, as they are now. Nobody, if they have left. */
async function findMaker(c: Reading, { home, maker }: { home: string; maker: string }) {
  // What was made before the owner closed all links is closed too.
  if ((await readSharingRules(c, home)).private_attachment_links) return
  const [account] = await readAccounts(c.queries, [maker])
  return account && (await openColleagues(c.queries, home)).find(account.email)
}

/** Those of these links to records of one kind that still open them: the colleague who has made one may have left, or not read that any more. */
export async function findStillOpen<Link extends Pick<PublicLink, 'record' | 'maker'>>(
  c: Reading,
  { kind, home }: { kind: Kind; home: string },
  links: readonly Link[],
) {
  const open = new Set<Link>()
  for (const [maker, own] of groupBy(links, link => link.maker)) {
    const person = await findMaker(c, { home, maker })
    const search = { query: { id: own.map(({ record }) => record) }, limit: own.length }
    const read = new Set(person && (await c.as(person).list(kind, search)).map(({ id }) => id))
    for (const link of own) if (read.has(link.record)) open.add(link)
  }
  return open
}

/**
 * Lets in whoever holds a link for this purpose, signed in or not: `access: byLink('quotation')`. The function then takes what it shows
 * from `openPublicLink`. An office shares one address, from which all attempts count.
 */
export const byLink = (purpose: string, limit: RateLimit = { most: 600 }): Rule<{ token: string }> => {
  const { needs, check } = anyone(limit)
  return {
    needs,
    secret: 'token',
    async check({ token }, c) {
      await check(undefined, c)
      await openPublicLink(c, purpose, token)
    },
  }
}
