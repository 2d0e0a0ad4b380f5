import '#client/documents/docs/docs.css'
import { type CSSProperties, useCallback, useMemo } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { DocNodeMenu } from '#client/documents/docs/DocNodeMenu.tsx'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaFolderOpen } from '#client/ui/icons/RiridaFolderOpen.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { type DocTreeNode, type DocTreeRow, openRows } from '#common/documents/docs/docTree.ts'

/** From here on a deeper row stands no further in, or nothing of its name would be left. */
const DEEPEST = 8

interface DocTreeProps {
  nodes: readonly DocTreeNode[]
  open: ReadonlySet<string>
  onToggle: (id: string) => void
  /** The document that shows beside it. */
  selected: string
  /** The person may move and delete what stands here. */
  mayArrange: boolean
}

/** Folders and documents. A folder opens below itself, a document beside the tree. */
export function DocTree({ nodes, open, onToggle, selected, mayArrange }: DocTreeProps) {
  const t = useText()
  const rows = useMemo(() => openRows(nodes, open), [nodes, open])
  const draw = useCallback(
    ({ node, depth }: DocTreeRow) => {
      const { id, name, node_type, doc } = node
      const isOpen = open.has(id)
      const FolderIcon = isOpen ? RiridaFolderOpen : RiridaFolder
      const Icon = node_type === 'PLACE' ? RiridaSpaces : FolderIcon
      return (
        <li key={id} className="doc-node" style={{ '--depth': Math.min(depth, DEEPEST) } as CSSProperties}>
          {node_type === 'DOC' ? (
            <Link to={createPageUrl('Docs', { doc_id: id })} aria-current={id === selected ? 'page' : undefined}>
              <RiridaDocs size={16} aria-hidden />
              <bdi title={name}>{name}</bdi>
              {doc?.corrected_by && <small>{t('Corrected')}</small>}
            </Link>
          ) : (
            <button type="button" aria-expanded={isOpen} onClick={() => onToggle(id)}>
              <Icon size={16} aria-hidden />
              <bdi title={name}>{name}</bdi>
              <ChevronRightGlyph aria-hidden className="doc-node-fold" />
            </button>
          )}
          {mayArrange && node_type !== 'PLACE' && <DocNodeMenu node={node} />}
        </li>
      )
    },
    [open, onToggle, selected, mayArrange, t],
  )
  return (
    <LongList as="ul" rows={rows} rowHeight="30px">
      {draw}
    </LongList>
  )
}
