import type { BoardContent, MindMapContent, MindMapNode, WhiteboardElement } from '#common/documents/boards/records.ts'

/** The two sorts of boards, in the order in which they are offered. */
export const CANVAS_TYPES = ['WHITEBOARD', 'MINDMAP'] as const
export type CanvasType = (typeof CANVAS_TYPES)[number]

/** How many notes, shapes or nodes a board holds. */
export const MOST_PARTS = 2000
export const LONGEST_PART = 10_000

/** How large a whiteboard is that does not say so itself. */
export const PLANE = { width: 5000, height: 3000 }

export const emptyContent = (type: CanvasType): BoardContent =>
  type === 'MINDMAP' ? { nodes: [] } : { page: {}, elements: [] }

export const isMindMap = (content: BoardContent): content is MindMapContent => 'nodes' in content

/** A note, a shape or a node. */
export type BoardPart = WhiteboardElement | MindMapNode
export const partsOf = (content: BoardContent): readonly BoardPart[] =>
  isMindMap(content) ? content.nodes : content.elements
export const withParts = (content: BoardContent, parts: BoardPart[]) =>
  ({ ...content, [isMindMap(content) ? 'nodes' : 'elements']: parts }) as BoardContent

/** All that is written on a board. */
export const textsOf = (content: BoardContent) =>
  isMindMap(content) ? content.nodes.map(({ text }) => text) : content.elements.map(({ textRich }) => textRich ?? '')

/** "el_" or "n_" and the time. Two within one millisecond are still two. */
export function newPartId(prefix: 'el' | 'n', parts: readonly { id: string }[], now = Date.now()): string {
  const id = `${prefix}_${now}`
  return parts.some(part => part.id === id) ? newPartId(prefix, parts, now + 1) : id
}
