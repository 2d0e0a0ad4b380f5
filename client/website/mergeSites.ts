import { isRecord } from '#common/core/isRecord.ts'
import { isSame } from '#common/core/isSame.ts'
import type { SiteContent } from '#common/website/siteContent.ts'

type Fields = Record<string, unknown>

/** Something that two people have changed in different ways. */
export interface Clash {
  /** Leads there, by field, by id, or by number in a list. */
  path: string[]
  mine: unknown
  theirs: unknown
}

/** By which an entry of a list is the same as before, wherever it stands now. */
const idOf = (entry: unknown) => {
  const { id, slug } = Object(entry) as { id?: string; slug?: string }
  return id ?? slug
}
const isById = (list: unknown[]) => list.every(entry => idOf(entry) !== undefined)
const byId = (list: unknown[]): Fields => Object.fromEntries(list.map(entry => [idOf(entry)!, entry]))

/**
 * Brings together what two people have made of the same document. Where both have changed the same thing, mine stands, and
 * theirs is told of: nothing is lost before somebody has chosen.
 */
export function mergeSites(base: SiteContent, mine: SiteContent, theirs: SiteContent) {
  const clashes: Clash[] = []

  function merge(base: unknown, mine: unknown, theirs: unknown, path: string[]): unknown {
    if (isSame(mine, theirs) || isSame(base, theirs)) return mine
    if (isSame(base, mine)) return theirs
    if (Array.isArray(mine) && Array.isArray(theirs)) {
      const before = Array.isArray(base) ? base : []
      if ([before, mine, theirs].every(isById)) return mergeLists(before, mine, theirs, path)
      if (before.length === mine.length && mine.length === theirs.length)
        return mine.map((entry, at) => merge(before[at], entry, theirs[at], [...path, String(at)]))
    } else if (isRecord(mine) && isRecord(theirs)) {
      return mergeFields(isRecord(base) ? base : {}, mine, theirs, path)
    }
    clashes.push({ path, mine, theirs })
    return mine
  }

  /** What one has removed and the other has changed stays. */
  function mergeFields(base: Fields, mine: Fields, theirs: Fields, path: string[]) {
    const merged: Fields = {}
    for (const name of new Set([...Object.keys(mine), ...Object.keys(theirs)])) {
      if (name in mine && name in theirs) merged[name] = merge(base[name], mine[name], theirs[name], [...path, name])
      else {
        const rest = name in mine ? mine[name] : theirs[name]
        if (!isSame(base[name], rest)) merged[name] = rest
      }
    }
    return merged
  }

  function mergeLists(base: unknown[], mine: unknown[], theirs: unknown[], path: string[]) {
    const merged = mergeFields(byId(base), byId(mine), byId(theirs), path)
    const orderOf = (list: unknown[]) => list.map(entry => idOf(entry)!)
    const isMoved = !isSame(
      orderOf(base).filter(id => orderOf(mine).includes(id)),
      orderOf(mine).filter(id => orderOf(base).includes(id)),
    )
    const [order, other] = isMoved ? [orderOf(mine), orderOf(theirs)] : [orderOf(theirs), orderOf(mine)]
    // What only the other has stands behind the same neighbour as there.
    other.forEach((id, at) => {
      if (!order.includes(id)) order.splice(at ? order.indexOf(other[at - 1]!) + 1 : 0, 0, id)
    })
    return order.flatMap(id => (id in merged ? [merged[id]] : []))
  }

  return { content: merge(base, mine, theirs, []) as SiteContent, clashes }
}

/** Puts a value where a path leads. If nothing is there any more, it changes nothing. */
export function putAt(content: SiteContent, [...path]: string[], value: unknown) {
  const last = path.pop()!
  const find = (place: unknown, name: string) =>
    Array.isArray(place) ? (place.find(entry => idOf(entry) === name) ?? place[Number(name)]) : Object(place)[name]
  const place: unknown = path.reduce<unknown>(find, content)
  if (Array.isArray(place)) {
    const at = place.findIndex(entry => idOf(entry) === last)
    place[at < 0 ? Number(last) : at] = value
  } else if (isRecord(place)) place[last] = value
}
