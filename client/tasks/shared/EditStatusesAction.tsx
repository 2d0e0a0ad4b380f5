import { PlaceAction } from '#client/spaces/shared/PlaceMenu.tsx'
import { useText } from '#client/tasks/workflows/copy.ts'
import { openStatusManager } from '#client/tasks/workflows/openStatusManager.ts'
import { RiridaWorkflow } from '#client/ui/icons/RiridaWorkflow.ts'
import type { RecordOf } from '#common/core/records.ts'

type EditStatusesActionProps =
  | { of: 'space'; place: RecordOf<'Space'> }
  | { of: 'folder'; place: RecordOf<'Folder'> }
  | { of: 'list'; place: RecordOf<'List'> }

/** Stands in the menu of a space, a folder or a list. */
export function EditStatusesAction({ of, place }: EditStatusesActionProps) {
  const t = useText()
  const space_id = of === 'space' ? place.id : place.space_id
  return (
    <PlaceAction
      icon={RiridaWorkflow}
      label={t('Edit statuses')}
      onSelect={() => openStatusManager({ scope: { type: of, id: place.id, space_id }, name: place.name })}
    />
  )
}
