import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { LibraryKind } from '#common/documents/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { readHeritage, readLine } from '#server/documents/queries.ts'
import { isStillOpen, listPublicLinks } from '#server/sharing/shared/publicLinks.ts'

export const PURPOSE = 'documents'

export interface Options {
  download_allowed: boolean
  /** What was closed around the item already when the link was made. */
  closed_around?: string[]
}

/** The folders around an item that keep out others. */
export async function listClosedAround(
  c: Pick<Reading, 'queries'>,
  workspace: string,
  item: Pick<RecordOf<LibraryKind>, 'id'>,
) {
  const line = 'parent_id' in item ? await readLine(c.queries, workspace, item.parent_id as string) : []
  return line.flatMap(({ id, isClosed }) => (isClosed ? id : []))
}

/** Whoever has made a link did not mean what is closed around the item only since then. */
export const isOpen = ({ closed_around = [] }: Options, closed: string[]) =>
  closed.every(id => closed_around.includes(id))

/** Those links to an item whose makers have meant it where it lies now. */
export async function listMeant<Link extends { options: object }>(
  c: Reading,
  item: RecordOf<LibraryKind>,
  links: readonly Link[],
) {
  const closed = await listClosedAround(c, c.caller.workspace, item)
  return links.filter(({ options }) => isOpen(options as Options, closed))
}

/** For each of these items, where the public links lead that open it to outsiders: to itself, or to what is around it. */
export async function findOpened(c: Reading, ids: string[]) {
  const { workspace } = c.caller
  const heritage = await readHeritage(c.queries, workspace, ids)
  const kinds = new Map(heritage.map(({ id, kind }) => [id, kind]))
  const links = groupBy(await listPublicLinks(c, PURPOSE, [...kinds.keys()]), ({ record }) => record)
  const open = new Set<string>()
  for (const [id, all] of links) {
    const kind = kinds.get(id)!
    const [item] = await c.asSystem.list(kind, { query: { id }, limit: 1 })
    for (const link of item ? await listMeant(c, item, all) : [])
      if (!open.has(id) && (await isStillOpen(c, kind, { id, workspace_id: workspace }, link))) open.add(id)
  }
  const opened = new Map<string, string[]>()
  for (const { item, id } of heritage) if (open.has(id)) opened.set(item, [...(opened.get(item) ?? []), id])
  return opened
}
