import { useNavigate } from 'react-router'
import { canOpenSettingsSection } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useWorkspaceBadges } from '#client/inbox/shared/useWorkspaceBadges.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { ShellCountBadge } from '#client/shell/shared/ShellCountBadge.tsx'
import { SidebarRowLabel } from '#client/shell/shared/SidebarRow.tsx'
import { workspaceSettingsLabel, workspaceSettingsUrl } from '#client/shell/shared/workspaceSettings.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { PlaceAction, PlaceRow } from '#client/spaces/shared/PlaceRow.tsx'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { SpaceTree } from '#client/spaces/shared/SpaceTree.tsx'
import { useIsWorkspaceOpen } from '#client/spaces/shared/treePreferences.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaPlug } from '#client/ui/icons/RiridaPlug.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { ChevronDownGlyph, ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** One workspace among several, with its spaces. It goes by the workspace access around it. */
export function WorkspaceTreeBranch({ workspace }: { workspace: RecordOf<'Workspace'> }) {
  const t = useText()
  const [isOpen, toggle] = useIsWorkspaceOpen(workspace.id)
  // What is new in the open workspace stands beside its pages and conversations.
  const { inbox = 0, chat = 0 } = useWorkspaceBadges()[workspace.id] ?? {}
  const news = workspace.id === useShellContext()?.workspace?.id ? 0 : inbox + chat
  const childrenId = `workspace-tree-${workspace.id}`
  const Arrow = isOpen ? ChevronDownGlyph : ChevronRightGlyph
  return (
    <section className="workspace-tree-branch" data-workspace-id={workspace.id} aria-label={workspace.name}>
      <WorkspaceTreeRow workspace={workspace}>
        <button type="button" aria-expanded={isOpen} aria-controls={childrenId} onClick={toggle}>
          <Arrow width={14} height={14} className="rtl:-scale-x-100" />
          <WorkspaceMark workspace={workspace} />
          <SidebarRowLabel>{workspace.name}</SidebarRowLabel>
          <ShellCountBadge value={news} ariaLabel={t('{0} new', news)} />
        </button>
      </WorkspaceTreeRow>
      <div id={childrenId} hidden={!isOpen}>
        {isOpen && <SpaceTree workspaceId={workspace.id} />}
      </div>
    </section>
  )
}

interface WorkspaceTreeRowProps {
  workspace: RecordOf<'Workspace'>
  /** The button that opens what lies in it. */
  children: React.ReactNode
}

function WorkspaceTreeRow({ workspace, children }: WorkspaceTreeRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  const navigate = useNavigate()
  const { id, name } = workspace
  const hasSettings = hasPage('WorkspaceSettings')
  const links = [
    access.canOpenWorkspaceSettings && hasSettings && (
      <PlaceAction
        key="settings"
        icon={RiridaSettings}
        label={workspaceSettingsLabel(workspace, language)}
        onSelect={() => navigate(workspaceSettingsUrl(id))}
      />
    ),
    canOpenSettingsSection(access, 'integrations') && hasSettings && (
      <PlaceAction
        key="integrations"
        icon={RiridaPlug}
        label={t('Integrations')}
        onSelect={() => navigate(workspaceSettingsUrl(id, 'integrations'))}
      />
    ),
    access.canManageSpaces && (
      <PlaceAction
        key="space"
        icon={RiridaPlus}
        label={t('Create Space')}
        onSelect={() => showSpaceDialog({ asks: 'new space', workspaceId: id })}
      />
    ),
  ].filter(Boolean)
  return (
    <PlaceRow name={name} menu={links.length > 0 && links}>
      {children}
    </PlaceRow>
  )
}
