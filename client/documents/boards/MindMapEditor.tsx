/*
 * Draws a mind map as a list of nodes with curves in an SVG beside it, and turns what is done to a
 * node into changes of the board. Nodes and curves read the same layout, which is worked out again
 * at every render from the editor's content and the set of closed branches, so the two stay in
 * line. Edits run through changeMap to the board editor, whose content feeds the next layout.
 * Which node is written in and which branches are closed is state of this view and does not go to
 * the editor.
 */
import '#client/documents/boards/boards.css'
import { type CSSProperties, useState } from 'react'
import { BoardBar } from '#client/documents/boards/BoardBar.tsx'
import { useText } from '#client/documents/boards/copy.ts'
import { layOutMap, nextOrder, withoutBranch } from '#client/documents/boards/layOutMap.ts'
import { MapNode } from '#client/documents/boards/MapNode.tsx'
import { useBoardEditor } from '#client/documents/boards/useBoardEditor.ts'
import { RiridaNetwork } from '#client/ui/icons/RiridaNetwork.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { MOST_PARTS, newPartId } from '#common/documents/boards/boardContent.ts'
import type { MindMapContent } from '#common/documents/boards/records.ts'

interface MindMapEditorProps {
  board: RecordOf<'Canvas'>
  onSaved: () => void
}

/** As boards.css has them. */
const COLUMN = 280
/** With the button that closes its branch. */
const NODE = 250
/**
 * The height of one row: row 0 has its middle at 24, row 2 at 120.
 */
const LINE = 48

/** A tree of ideas that branch from the one in the centre. */
export function MindMapEditor({ board, onSaved }: MindMapEditorProps) {
  const t = useText()
  const editor = useBoardEditor(board)
  const map = editor.content as MindMapContent
  // The empty string means that no node is being written in.
  const [writingId, setWritingId] = useState('')
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(new Set())
  const { placed, lines } = layOutMap(map, collapsed)
  // The 0 keeps an empty map from giving -Infinity.
  const deepest = Math.max(0, ...placed.map(({ level }) => level))

  const changeMap = (work: (now: MindMapContent) => MindMapContent) =>
    editor.change(content => work(content as MindMapContent))
  const newNode = (parentId: string | null, order: number) => ({
    id: newPartId('n', map.nodes),
    text: t('New node'),
    parentId,
    order,
    collapsed: false,
  })

  function start() {
    const root = newNode(null, 0)
    // The node and the rootId that names it go in with one change, so the content never has a root
    // that is not among its nodes.
    changeMap(({ nodes, ...rest }) => ({ ...rest, rootId: root.id, nodes: [...nodes, root] }))
    setWritingId(root.id)
  }
  function addChild(parent: string) {
    const child = newNode(parent, nextOrder(map.nodes, parent))
    changeMap(({ nodes, ...rest }) => ({ ...rest, nodes: [...nodes, child] }))
    // In a closed branch the new child, and the field to write in it, would stay hidden.
    toggle(parent, false)
    setWritingId(child.id)
  }
  function toggle(id: string, isClosed: boolean) {
    const others = [...collapsed].filter(each => each !== id)
    // A new Set each time, as React would take the same one, changed in place, for no change.
    setCollapsed(new Set(isClosed ? [...others, id] : others))
  }
  function write(id: string, typed: string) {
    const text = typed.trim() || t('New node')
    // Leaving a node without a new text makes no change of the board.
    if (text === map.nodes.find(node => node.id === id)?.text) return
    changeMap(now => ({ ...now, nodes: now.nodes.map(node => (node.id === id ? { ...node, text } : node)) }))
  }

  return (
    <>
      <BoardBar type="MINDMAP" editor={editor} onSaved={onSaved}>
        <b className="board-kind">{t('Mind Map')}</b>
      </BoardBar>
      {placed.length ? (
        <div className="mind-map">
          <ul style={{ '--map-lines': lines, '--map-levels': deepest + 1 } as CSSProperties}>
            {placed.map(({ node, level, row, hasChildren }) => (
              <MapNode
                key={node.id}
                node={node}
                level={level}
                row={row}
                isWriting={node.id === writingId}
                isClosed={hasChildren ? collapsed.has(node.id) : undefined}
                onWrite={isWriting => setWritingId(isWriting ? node.id : '')}
                onText={text => write(node.id, text)}
                onToggle={isClosed => toggle(node.id, isClosed)}
                isFixed={!editor.mayEdit}
                onAddChild={map.nodes.length < MOST_PARTS ? () => addChild(node.id) : undefined}
                onRemove={() => changeMap(now => ({ ...now, nodes: withoutBranch(now.nodes, node.id) }))}
              />
            ))}
          </ul>
          <svg aria-hidden width={(deepest + 1) * COLUMN} height={lines * LINE}>
            {placed.map(({ node, level, row, parent }) => {
              // The root has nothing to its left to be joined to.
              if (!parent) return null
              const [x, y] = [level * COLUMN, (row + 0.5) * LINE]
              // The curve starts at the right edge of the parent. For level 2, row 1 under a
              // parent in row 0 it runs from (530, 24) to (560, 72).
              const [from, top] = [(level - 1) * COLUMN + NODE, (parent.row + 0.5) * LINE]
              // Both control points lie halfway, here at 545, so the curve leaves and arrives
              // level.
              const half = (x + from) / 2
              return <path key={node.id} d={`M${from} ${top}C${half} ${top} ${half} ${y} ${x} ${y}`} />
            })}
          </svg>
        </div>
      ) : (
        <AppEmptyState
          icon={RiridaNetwork}
          title={t('This mind map is empty')}
          description={t('Create a central node, then branch ideas from it.')}
          action={editor.mayEdit && <Button onClick={start}>{t('Start map')}</Button>}
        />
      )}
    </>
  )
}
