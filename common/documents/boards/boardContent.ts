import type { BoardContent, MindMapContent, WhiteboardContent } from '#common/documents/boards/records.ts'

/** The two sorts of boards, in the order in which they are offered. */
export const CANVAS_TYPES = ['WHITEBOARD', 'MINDMAP'] as const
export type CanvasType = (typeof CANVAS_TYPES)[number]

/** How many notes, shapes or nodes a board holds. */
export const MOST_PARTS = 2000
export const LONGEST_PART = 10_000

export const emptyContent = (type: CanvasType): BoardContent =>
  type === 'MINDMAP' ? { nodes: [] } : { page: {}, elements: [] }

export const isMindMap = (content: BoardContent): content is MindMapContent => 'nodes' in content
export const isWhiteboard = (content: BoardContent): content is WhiteboardContent => 'elements' in content

/** All that is written on a board. */
export const textsOf = (content: BoardContent) =>
  isMindMap(content) ? content.nodes.map(({ text }) => text) : content.elements.map(({ textRich }) => textRich ?? '')
