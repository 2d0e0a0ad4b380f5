import { groupBy } from '#common/core/groupBy.ts'
import type { LibraryKind } from '#common/documents/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { readClosedAround, readHeritage } from '#server/documents/queries.ts'
import { findStillOpen, listPublicLinks } from '#server/sharing/shared/publicLinks.ts'

export const PURPOSE = 'documents'

export interface Options {
  download_allowed: boolean
  /** What was closed around the item already when the link was made. */
  closed_around?: string[]
}

/** Those of these links whose makers have meant what they open where it lies now, and not what is closed around it only since then. */
export async function listMeant<Link extends { record: string; options: object }>(
  c: Pick<Reading, 'queries'>,
  workspace: string,
  links: readonly Link[],
) {
  if (!links.length) return []
  const records = [...new Set(links.map(({ record }) => record))]
  const closed = groupBy(await readClosedAround(c.queries, workspace, records), ({ item }) => item)
  return links.filter(({ record, options }) => {
    const { closed_around = [] } = options as Options
    return (closed.get(record) ?? []).every(({ id }) => closed_around.includes(id))
  })
}

/** For each of these items, where the public links lead that open it to outsiders: to itself, or to what is around it. */
export async function findOpened(c: Reading, ids: string[]) {
  const { workspace } = c.caller
  const heritage = await readHeritage(c.queries, workspace, ids)
  const kinds = new Map(heritage.map(({ id, kind }) => [id, kind]))
  const links = await listMeant(c, workspace, await listPublicLinks(c, PURPOSE, [...kinds.keys()]))
  const open = new Set<string>()
  for (const [kind, own] of groupBy(links, ({ record }) => kinds.get(record)!))
    for (const { record } of await findStillOpen(c, { kind: kind as LibraryKind, home: workspace }, own))
      open.add(record)
  const opened = new Map<string, string[]>()
  for (const { item, id } of heritage) if (open.has(id)) opened.set(item, [...(opened.get(item) ?? []), id])
  return opened
}
