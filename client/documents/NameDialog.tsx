import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { createLibrary, createLibraryFolder, updateLibraryItem } from '#client/documents/data.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { DocumentNode } from '#common/documents/documentNode.ts'

interface NameProps {
  title: string
  saveLabel: string
  name?: string
  /** What comes after the last point says what it is, and mostly stays. */
  isFile?: boolean
  save: (name: string) => unknown
  request?: ReturnType<typeof useRequest>
  onClose: () => void
}

const LONGEST_NAME = 255

export function AskForName({ name = '', isFile, save, ...dialog }: NameProps) {
  const t = useText()
  const [typed, setTyped] = useState(name)
  return (
    <FormDialog {...dialog} canSave={!!typed.trim()} save={() => save(typed.trim())}>
      <FormField label={t('Name')}>
        <Input
          required
          maxLength={LONGEST_NAME}
          value={typed}
          onChange={event => setTyped(event.target.value)}
          // The dialog selects all as it opens.
          onFocus={({ currentTarget: field }) =>
            queueMicrotask(() => isFile && field.setSelectionRange(0, /^.+(?=\.\w+$)|.*/.exec(typed)![0].length))
          }
        />
      </FormField>
    </FormDialog>
  )
}

export function NewFolderDialog({ parent, onClose }: { parent: string; onClose: () => void }) {
  const t = useText()
  const request = useRequest('DOCUMENT_FOLDER', parent)
  const save = (name: string) => request.send(createLibraryFolder, { parent_id: parent, name }, name)
  return <AskForName title={t('New folder')} saveLabel={t('Create')} {...{ request, save, onClose }} />
}

export function NewLibraryDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const request = useRequest('DOCUMENT_LIBRARY')
  const save = (name: string) => request.send(createLibrary, { name }, name)
  return <AskForName title={t('New library')} saveLabel={t('Create')} {...{ request, save, onClose }} />
}

export function RenameDialog({ item, onClose }: { item: DocumentNode; onClose: () => void }) {
  const t = useText()
  const { resourceType: kind, id } = item
  return (
    <AskForName
      title={t('Rename')}
      saveLabel={t('Save')}
      name={item.name}
      isFile={kind === 'DocumentEntry'}
      save={name => name === item.name || updateLibraryItem({ kind, id, name })}
      onClose={onClose}
    />
  )
}
