import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { openNewWorkspace } from '#client/shell/shared/openNewWorkspace.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { useText } from '#client/templates/copy.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { TemplateItem } from '#common/templates/catalogue.ts'
import { toTaskInitialValues } from '#common/templates/taskTemplates.ts'

/** Makes what the template describes, after asking what only the person knows. */
export function UseTemplate({ item }: { item: TemplateItem }) {
  const t = useText()
  const { canManageSpaces, canManageLists, canEditTasks } = useWorkspaceAccess()
  const [address] = useSearchParams()
  const workspaceId = getActiveWorkspaceId() ?? ''
  const places = usePlaces()
  const spaces = places.spaces.filter(({ is_archived, is_read_only }) => !is_archived && !is_read_only)
  const wanted = address.get('space_id')
  const space = wanted ? spaces.find(({ id }) => id === wanted) : spaces[0]
  const folder = places.folders.find(({ id }) => id === address.get('folder_id'))
  const { kind } = item
  const isAllowed = { workspace: true, space: canManageSpaces, list: canManageLists, task: canEditTasks }[kind]

  function use() {
    if (kind === 'workspace') openNewWorkspace({ template: item })
    else if (kind === 'space') showSpaceDialog({ asks: 'new space', workspaceId, template: item })
    else if (kind === 'task')
      openTaskCreation({ listId: address.get('list_id') ?? undefined, values: toTaskInitialValues(item) })
    else if (space) showSpaceDialog({ asks: 'new list', space, spaces, folder, template: item })
  }

  const home = address.get('workspace_id')
  if (home && home !== workspaceId) return <p>{t('Switch to the original workspace to use this destination.')}</p>
  if (!isAllowed) return <p>{t('You can preview this template. Creating it requires edit access.')}</p>
  if (kind === 'list' && !space && !places.isLoading) return <p>{t('An accessible destination space is required.')}</p>
  return (
    <Button disabled={kind === 'list' && !space} onClick={use}>
      {t('Use this template')}
    </Button>
  )
}
