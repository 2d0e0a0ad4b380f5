import { useSearchParams } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import CustomFieldManager from '#client/tasks/fields/CustomFieldManager.tsx'
import { folderFields, listFields, spaceFields, taskFields } from '#client/tasks/shared/openCustomFieldManager.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'

/** The custom fields of the workspace, or of the place that the address names. */
export default function CustomFields() {
  const t = useText()
  const [address] = useSearchParams()
  const { record: task } = useRecord('Task', address.get('task_id'))
  const { record: list } = useRecord('List', address.get('list_id'))
  const { record: folder } = useRecord('Folder', address.get('folder_id'))
  const { record: space } = useRecord('Space', address.get('space_id'))
  const whole = { name: '', workspaceId: address.get('workspace_id') ?? getActiveWorkspaceId() }
  const place =
    (task && taskFields(task)) ??
    (list && listFields(list)) ??
    (folder && folderFields(folder)) ??
    (space && spaceFields(space)) ??
    whole
  return (
    <AppPage size="narrow">
      <AppPageHeader title={t('Custom fields')} eyebrow={place.name && <bdi>{place.name}</bdi>} />
      <CustomFieldManager key={JSON.stringify(place)} place={place} />
    </AppPage>
  )
}
