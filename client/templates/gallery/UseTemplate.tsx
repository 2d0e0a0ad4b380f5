import { useNavigate } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { openNewWorkspace } from '#client/shell/shared/openNewWorkspace.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { useText } from '#client/templates/copy.ts'
import { noteUse } from '#client/templates/data.ts'
import type { useTemplateDestination } from '#client/templates/gallery/useTemplateDestination.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { TemplateItem } from '#common/templates/catalogue.ts'
import { toTaskInitialValues } from '#common/templates/taskTemplates.ts'

interface UseTemplateProps {
  item: TemplateItem
  destination: ReturnType<typeof useTemplateDestination>
  /** Stands on a card among many: where the template cannot be used, its own page says why. */
  isBrief?: boolean
}

/** Makes what the template describes, after asking what only the person knows. */
export function UseTemplate({ item, destination, isBrief }: UseTemplateProps) {
  const t = useText()
  const { canManageSpaces, canManageLists, canEditTasks, canAccessApp, loading: isUnsure } = useWorkspaceAccess()
  const { workspaceId, isElsewhere, spaces, space, folder, listId, isLoading, error, reload } = destination
  const { kind } = item
  const navigate = useNavigate()
  const isAllowed = {
    workspace: true,
    space: canManageSpaces,
    list: canManageLists,
    form: canManageLists && canAccessApp('forms'),
    task: canEditTasks,
    event: canAccessApp('calendar'),
  }[kind]
  const isHomeless = (kind === 'list' || kind === 'form') && !space

  function use() {
    if (kind === 'workspace') openNewWorkspace({ template: item })
    else if (kind === 'space') showSpaceDialog({ asks: 'new space', workspaceId, template: item })
    else if (kind === 'task')
      openTaskCreation({ listId, values: toTaskInitialValues(item), onCreated: () => noteUse(item) })
    else if (kind === 'event')
      void navigate(createPageUrl('Calendar', { event_template: item.id, workspace_id: workspaceId }))
    else if (space)
      showSpaceDialog({ asks: 'new list', kind, space, spaces: folder ? undefined : spaces, folder, template: item })
  }

  const explain = (reason: string) => !isBrief && <output className="text-muted">{reason}</output>
  if (isElsewhere) return explain(t('Switch to the original workspace to use this destination.'))
  if (!isAllowed && !isUnsure) return explain(t('You can preview this template. Creating it requires edit access.'))
  if (isHomeless && error)
    return (
      <Button variant="outline" onClick={reload}>
        {t('Retry loading spaces')}
      </Button>
    )
  if (isHomeless && !isLoading) return explain(t('An accessible destination space is required.'))
  return (
    <Button
      disabled={!isAllowed || isHomeless}
      onClick={use}
      {...(isBrief && { variant: 'secondary', size: 'sm', 'aria-label': `${t('Use this template')}: ${item.name}` })}
    >
      {t('Use this template')}
    </Button>
  )
}
