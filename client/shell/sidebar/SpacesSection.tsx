/*
 * Shows the spaces section of the sidebar: its title, a button for a new space, a lazily loaded
 * menu and the tree of workspaces. News from workspaces that are not open is summed up on the
 * section.
 */
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { useNewsElsewhere } from '#client/shell/sidebar/useNewsElsewhere.ts'
import { WorkspaceTree } from '#client/shell/sidebar/WorkspaceTree.tsx'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { useHasTasks } from '#client/ui/frame/useHasTasks.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SidebarSection } from '#client/ui/sidebar/SidebarSection.tsx'

const SpacesActions = lazyPage(() => import('#client/shell/sidebar/SpacesActions.tsx'), 'SpacesActions')

export function SpacesSection() {
  const t = useText()
  const { canManageSpaces } = useWorkspaceAccess()
  const { workspace, workspaces = [] } = useShellContext() ?? {}
  const workspaceId = workspace?.id
  const newsIn = useNewsElsewhere()
  const hasTasks = useHasTasks()
  // One workspace without tasks has nothing to show here, but two or more keep the section, as it
  // is also the way between them. The hooks stand above this line because they must run on every
  // render.
  if (!hasTasks && workspaces.length < 2) return null
  // The open workspace adds 0. With 5 new in the open one and 2 and 3 in two others, the sum is 5.
  const notificationCount = workspaces.reduce((sum, each) => sum + newsIn(each), 0)
  const add = canManageSpaces && workspaceId && (
    <RiridaIconButton label={t('Create Space')} onClick={() => showSpaceDialog({ asks: 'new space', workspaceId })}>
      <RiridaPlus size={16} />
    </RiridaIconButton>
  )
  return (
    <SidebarSection
      name="spaces"
      label={t('Spaces')}
      actions={add}
      menu={<SpacesActions />}
      news={{ notificationCount, notificationLabel: t('{0} new', notificationCount) }}
    >
      <WorkspaceTree />
    </SidebarSection>
  )
}
