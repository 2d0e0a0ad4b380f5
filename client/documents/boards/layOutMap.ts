import { groupBy } from '#common/core/groupBy.ts'
import type { MindMapContent, MindMapNode } from '#common/documents/boards/records.ts'

export interface PlacedNode {
  node: MindMapNode
  /** How far it is from the centre. */
  level: number
  /** Where it stands among the lines of its whole map, in the middle of its children. */
  row: number
  parent?: PlacedNode
  hasChildren: boolean
}

const orderOf = ({ order = 0 }: MindMapNode) => order

/** The nodes that show, each followed by its children. */
export function layOutMap({ rootId, nodes }: MindMapContent, collapsed: ReadonlySet<string>) {
  const root = nodes.find(({ id }) => id === rootId)
  const childrenOf = groupBy(nodes, ({ parentId }) => parentId ?? '')
  const placed: PlacedNode[] = []
  const seen = new Set<string>()
  const waiting: Omit<PlacedNode, 'hasChildren' | 'row'>[] = root ? [{ node: root, level: 0 }] : []
  let lines = 0
  for (let next = waiting.pop(); next; next = waiting.pop()) {
    if (seen.has(next.node.id)) continue
    seen.add(next.node.id)
    const children = (childrenOf.get(next.node.id) ?? []).toSorted((one, other) => orderOf(one) - orderOf(other))
    const isOpen = children.length > 0 && !collapsed.has(next.node.id)
    const parent: PlacedNode = { ...next, hasChildren: children.length > 0, row: isOpen ? -1 : lines++ }
    placed.push(parent)
    if (isOpen) waiting.push(...children.toReversed().map(node => ({ node, level: parent.level + 1, parent })))
  }
  // From the end, so that the children of a node have their place before it.
  const ends = new Map<PlacedNode, [first: number, last: number]>()
  for (const each of placed.toReversed()) {
    const own = ends.get(each)
    if (own) each.row = (own[0] + own[1]) / 2
    if (!each.parent) continue
    const [, last = each.row] = ends.get(each.parent) ?? []
    ends.set(each.parent, [each.row, last])
  }
  return { placed, lines }
}

/** Without a node and all that branches from it. */
export function withoutBranch(nodes: MindMapNode[], id: string) {
  const childrenOf = groupBy(nodes, ({ parentId }) => parentId ?? '')
  const gone = new Set([id])
  for (const each of gone) for (const child of childrenOf.get(each) ?? []) gone.add(child.id)
  return nodes.filter(node => !gone.has(node.id))
}

/** The place of a new child: after the last one, whatever gaps there are. */
export const nextOrder = (nodes: readonly MindMapNode[], parent: string) =>
  Math.max(0, ...nodes.filter(({ parentId }) => parentId === parent).map(orderOf)) + 1
