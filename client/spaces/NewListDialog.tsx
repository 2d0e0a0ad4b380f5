import { useState } from 'react'
import { useText } from '#client/spaces/copy.ts'
import { addPlace } from '#client/spaces/data.ts'
import { PrivacySwitch } from '#client/spaces/PrivacySwitch.tsx'
import { CreationDialog } from '#client/spaces/shared/CreationDialog.tsx'
import { expandPlace } from '#client/spaces/shared/treePreferences.ts'
import type { RecordOf } from '#common/core/records.ts'

interface NewListDialogProps {
  space: RecordOf<'Space'>
  folder?: RecordOf<'Folder'>
  onClose: () => void
}

export function NewListDialog({ space, folder, onClose }: NewListDialogProps) {
  const t = useText()
  const [isPrivate, setIsPrivate] = useState(false)

  async function create(name: string) {
    await addPlace('List', space, { name, is_private: isPrivate, space_id: space.id, folder_id: folder?.id ?? null })
    expandPlace(space.id, folder?.id)
  }

  return (
    <CreationDialog
      title={t('New list')}
      place={folder?.name ?? space.name}
      nameError={t('Please enter a name.')}
      onClose={onClose}
      onCreate={create}
    >
      <PrivacySwitch
        label={t('Private list')}
        openTo={t('Whoever opens {0} sees it.', folder?.name ?? space.name)}
        isPrivate={isPrivate}
        onChange={setIsPrivate}
      />
    </CreationDialog>
  )
}
