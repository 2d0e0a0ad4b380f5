import { useState } from 'react'
import { entities } from '#client/core/data/entities.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { DestinationPicker } from '#client/ui/destination/DestinationPicker.tsx'
import type { FolderSource, SourceFolder } from '#client/ui/destination/FolderPicker.tsx'
import type { DocTreeNode } from '#common/documents/docs/docTree.ts'

const FOLDERS = 500

/** Folders of the place in which it lies: nobody else reaches it by moving it. */
export default function MoveDoc({ node, onClose }: { node: DocTreeNode; onClose: () => void }) {
  const t = useText()
  const { id, name, folder } = node
  const { scope_id, scope_type, folder_id } = (node.doc ?? folder)!
  const [source] = useState((): FolderSource => {
    const top: SourceFolder = { id: '', name: t('Docs') }
    return {
      label: top.name,
      async load(inside) {
        const query = { scope_id, scope_type, folder_id: inside ?? null }
        const folders = await entities.DocFolder.filter(query, 'name', FOLDERS, { fresh: true })
        const current = inside ? await entities.DocFolder.get(inside) : top
        return {
          items: folders.flatMap(each => (each.id === id ? [] : { id: each.id, name: each.name, kind: 'FOLDER' })),
          current: { id: current.id, name: current.name, disabled: current.id === (folder_id ?? '') }, // it lies there
        }
      },
    }
  })
  return (
    <DestinationPicker
      open
      onOpenChange={isOpen => isOpen || onClose()}
      folderSource={source}
      title={t('Move “{0}”', name)}
      confirmLabel={t('Move here')}
      onConfirm={async target => {
        await entities[folder ? 'DocFolder' : 'Doc'].update(id, { folder_id: target.id || null })
      }}
    />
  )
}
