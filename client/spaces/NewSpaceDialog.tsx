import { useState } from 'react'
import { useText } from '#client/spaces/copy.ts'
import { PrivacySwitch } from '#client/spaces/PrivacySwitch.tsx'
import { createSpaceWithInitialItems } from '#client/spaces/shared/createSpaceWithInitialItems.ts'
import { CreationDialog } from '#client/spaces/shared/CreationDialog.tsx'
import { expandPlace } from '#client/spaces/shared/treePreferences.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { InitialItem } from '#common/spaces/functions.ts'

interface NewSpaceDialogProps {
  workspaceId: string
  onClose: () => void
}

export function NewSpaceDialog({ workspaceId, onClose }: NewSpaceDialogProps) {
  const t = useText()
  const [isPrivate, setIsPrivate] = useState(false)
  const [folder, setFolder] = useState('')
  const [list, setList] = useState('')

  async function create(name: string) {
    const items: InitialItem[] = [
      { type: 'folder', name: folder.trim() },
      { type: 'list', name: list.trim() },
    ]
    const initial_items = items.filter(item => item.name)
    const space = await createSpaceWithInitialItems({ name, is_private: isPrivate, initial_items }, { id: workspaceId })
    expandPlace(space.id)
  }

  return (
    <CreationDialog
      title={t('Create Space')}
      nameError={t('Please enter a space name')}
      onClose={onClose}
      onCreate={create}
    >
      <div className="grid gap-md md:grid-cols-2">
        <FormField label={t('First folder (optional)')}>
          <Input value={folder} onChange={event => setFolder(event.target.value)} />
        </FormField>
        <FormField label={t('First list (optional)')}>
          <Input value={list} onChange={event => setList(event.target.value)} />
        </FormField>
      </div>
      <PrivacySwitch
        label={t('Private space')}
        openTo={t('Everybody in the workspace can open it.')}
        isPrivate={isPrivate}
        onChange={setIsPrivate}
      />
    </CreationDialog>
  )
}
