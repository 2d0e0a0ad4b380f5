import { isSame } from '#common/core/isSame.ts'
import { isMindMap, type BoardPart, partsOf, withParts } from '#common/documents/boards/boardContent.ts'
import type { BoardContent } from '#common/documents/boards/records.ts'

/** One part of a board, before and after somebody has changed it. It was added if there is no `before`, and removed without `after`. */
interface PartChange {
  before?: BoardPart
  after?: BoardPart
}

/** What somebody has changed on a board. It fits on top of what others have saved meanwhile. */
export interface BoardChanges {
  parts: PartChange[]
  rootId?: string | null
}

const byId = (content: BoardContent) => new Map(partsOf(content).map(part => [part.id, part]))

export function findBoardChanges(stored: BoardContent, content: BoardContent): BoardChanges | undefined {
  const before = byId(stored)
  const after = byId(content)
  const parts = [...new Set([...before.keys(), ...after.keys()])]
    .map(id => ({ before: before.get(id), after: after.get(id) }))
    .filter(change => !isSame(change.before, change.after))
  const rootId = isMindMap(content) ? content.rootId : undefined
  const isMoved = isMindMap(stored) && stored.rootId !== rootId
  return parts.length || isMoved ? { parts, rootId } : undefined
}

/** The changes on top of the board as it is by now. What two have changed at once keeps the words of both. */
export function applyBoardChanges(stored: BoardContent, { parts, rootId }: BoardChanges): BoardContent {
  const merged = byId(stored)
  for (const { before, after } of parts) {
    const id = (after ?? before)!.id
    const now = merged.get(id)
    if (after) merged.set(id, now ? joinPart(now, before, after) : after)
    else if (isSame(now, before)) merged.delete(id) // else somebody still works with it
  }
  const content = withParts(stored, [...merged.values()])
  if (!isMindMap(content)) return content

  // A node whose parent is gone would be seen nowhere.
  const root = [content.rootId, rootId, content.nodes[0]?.id].find(id => id && merged.has(id)) ?? null
  const nodes = content.nodes.map(node => {
    if (node.id === root) return node.parentId === null ? node : { ...node, parentId: null }
    return node.parentId && merged.has(node.parentId) ? node : { ...node, parentId: root }
  })
  return { ...content, rootId: root, nodes }
}

type Fields = Record<string, unknown>

function joinPart(now: BoardPart, before: BoardPart | undefined, after: BoardPart) {
  const [old, mine, theirs] = [before ?? {}, after, now] as unknown as Fields[]
  const joined: Fields = { ...theirs }
  for (const [field, value] of Object.entries(mine!)) {
    if (isSame(value, old![field])) continue
    const isWritten = field === 'text' || field === 'textRich'
    const other = theirs![field]
    const areBothNew = isWritten && !isSame(other, old![field]) && !!other && !!value
    joined[field] = areBothNew ? joinTexts(other as string, value as string) : value
  }
  return joined as unknown as BoardPart
}

function joinTexts(theirs: string, mine: string) {
  if (theirs.includes(mine)) return theirs
  return mine.includes(theirs) ? mine : `${theirs}\n${mine}`
}
