import { findFreePlace, overlap } from '#client/documents/boards/findFreePlace.ts'
import { isSame } from '#common/core/isSame.ts'
import { isMindMap, type BoardPart, partsOf, PLANE, withParts } from '#common/documents/boards/boardContent.ts'
import type { BoardContent } from '#common/documents/boards/records.ts'

/** One part of a board, before and after somebody has changed it. It was added if there is no `before`, and removed without `after`. */
interface PartChange {
  before?: BoardPart
  after?: BoardPart
  /** It was added where nothing lay. */
  isFree?: boolean
}

/** What somebody has changed on a board. It fits on top of what others have saved meanwhile. */
export interface BoardChanges {
  parts: PartChange[]
  rootId?: string | null
}

const isCovering = (part: BoardPart, others: Iterable<BoardPart>) =>
  'x' in part && [...others].some(other => other.id !== part.id && 'x' in other && overlap(part, other))

const byId = (content: BoardContent) => new Map(partsOf(content).map(part => [part.id, part]))

export function findBoardChanges(stored: BoardContent, content: BoardContent): BoardChanges | undefined {
  const before = byId(stored)
  const after = byId(content)
  const parts = [...new Set([...before.keys(), ...after.keys()])]
    .map((id): PartChange => ({ before: before.get(id), after: after.get(id) }))
    .filter(change => !isSame(change.before, change.after))
    .map(change =>
      change.after && !change.before && !isCovering(change.after, after.values())
        ? { ...change, isFree: true }
        : change,
    )
  const rootId = isMindMap(content) ? content.rootId : undefined
  const isMoved = isMindMap(stored) && stored.rootId !== rootId
  return parts.length || isMoved ? { parts, rootId } : undefined
}

/**
 * The changes on top of the board as it is by now. What two have changed at once keeps the words of both, and what both have added in one
 * place lies side by side.
 */
export function applyBoardChanges(stored: BoardContent, { parts, rootId }: BoardChanges): BoardContent {
  const merged = byId(stored)
  for (const { before, after, isFree } of parts) {
    const id = (after ?? before)!.id
    const now = merged.get(id)
    if (after && !now && isFree && isCovering(after, merged.values())) merged.set(id, moveAside(after, stored, merged))
    else if (after) merged.set(id, now ? joinPart(now, before, after) : after)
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

function moveAside(part: BoardPart, board: BoardContent, others: Map<string, BoardPart>): BoardPart {
  if (!('x' in part) || isMindMap(board)) return part
  const { width, height } = { ...PLANE, ...board.page }
  const boxes = [...others.values()].filter(other => 'x' in other)
  return { ...part, ...findFreePlace(part, boxes, { left: 0, top: 0, width }, { width, height }) }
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
