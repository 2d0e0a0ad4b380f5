import { type CSSProperties, type KeyboardEvent, useRef, useState } from 'react'
import { useText } from '#client/documents/boards/copy.ts'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LONGEST_PART } from '#common/documents/boards/boardContent.ts'
import type { MindMapNode } from '#common/documents/boards/records.ts'

interface MapNodeProps {
  node: MindMapNode
  level: number
  row: number
  /** The person may look at it only. */
  isFixed: boolean
  isWriting: boolean
  /** Whether its branch is closed. Missing where nothing branches from it. */
  isClosed?: boolean
  onWrite: (isWriting: boolean) => void
  onText: (text: string) => void
  onToggle: (isClosed: boolean) => void
  onAddChild?: () => void
  onRemove: () => void
}

export function MapNode(props: MapNodeProps) {
  const { node, level, row, isFixed, isWriting, isClosed, onWrite, onText, onToggle, onAddChild, onRemove } = props
  const t = useText()
  return (
    <li
      aria-level={level + 1}
      className="map-node"
      data-root={level === 0 || undefined}
      style={{ '--map-level': level, '--map-row': row } as CSSProperties}
    >
      {isFixed ? (
        <span className="map-node-text">
          <bdi>{node.text}</bdi>
        </span>
      ) : isWriting ? (
        <NodeText text={node.text} onText={onText} onClose={() => onWrite(false)} />
      ) : (
        <button type="button" className="map-node-text" onClick={() => onWrite(true)}>
          <bdi>{node.text}</bdi>
        </button>
      )}
      {!isFixed && (
        <span className="map-node-tools">
          {onAddChild && (
            <RiridaIconButton label={t('Add child')} onClick={onAddChild}>
              <RiridaPlus size={14} />
            </RiridaIconButton>
          )}
          <RiridaIconButton label={t('Delete')} onClick={onRemove}>
            <RiridaTrash size={14} />
          </RiridaIconButton>
        </span>
      )}
      {isClosed !== undefined && (
        <RiridaIconButton
          label={isClosed ? t('Expand branch') : t('Collapse branch')}
          aria-expanded={!isClosed}
          className="map-node-toggle"
          onClick={() => onToggle(!isClosed)}
        >
          <ChevronRightGlyph className="rtl:-scale-x-100" />
        </RiridaIconButton>
      )}
    </li>
  )
}

interface NodeTextProps {
  text: string
  onText: (text: string) => void
  onClose: () => void
}

function NodeText({ text, onText, onClose }: NodeTextProps) {
  const t = useText()
  const [typed, setTyped] = useState(text)
  /** What is not kept yet, at once: a key can end it before anything is drawn again. */
  const latest = useRef<string>(undefined)
  function keep() {
    if (latest.current !== undefined) onText(latest.current)
    latest.current = undefined
  }
  useSaveOnLeave(keep)
  function press({ key, nativeEvent }: KeyboardEvent) {
    if (nativeEvent.isComposing || (key !== 'Enter' && key !== 'Escape')) return
    if (key === 'Escape') latest.current = undefined
    keep()
    onClose()
  }
  return (
    <input
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked to write
      autoFocus
      dir="auto"
      aria-label={t('Text of the node')}
      maxLength={LONGEST_PART}
      className="map-node-text"
      value={typed}
      onFocus={event => event.target.select()}
      onChange={event => {
        latest.current = event.target.value
        setTyped(event.target.value)
      }}
      onKeyDown={press}
      onBlur={() => {
        keep()
        onClose()
      }}
    />
  )
}
