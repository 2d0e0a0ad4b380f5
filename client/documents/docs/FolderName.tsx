import { useState } from 'react'
import { entities } from '#client/core/data/entities.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { AskForName } from '#client/documents/NameDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface FolderNameProps {
  folder?: RecordOf<'DocFolder'>
  around?: RecordOf<'DocFolder'>
  onClose: () => void
}

export default function FolderName({ folder, around, onClose }: FolderNameProps) {
  const t = useText()
  /** Whoever tries again after a lost answer gets the folder that is there already. */
  const [id] = useState(() => newClientRequestId('folder'))
  const { scope_type = 'WORKSPACE', scope_id = getActiveWorkspaceId() } = around ?? {}
  const add = (name: string) =>
    entities.DocFolder.create({ id, name, scope_type, scope_id, folder_id: around?.id ?? null })
  return (
    <AskForName
      title={t(folder ? 'Rename' : 'New folder')}
      saveLabel={t(folder ? 'Save' : 'Create')}
      name={folder?.name}
      save={name => (folder ? name === folder.name || entities.DocFolder.update(folder.id, { name }) : add(name))}
      onClose={onClose}
    />
  )
}
