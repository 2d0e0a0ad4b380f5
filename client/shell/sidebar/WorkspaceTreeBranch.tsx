/*
 * Draws one workspace of the tree as a row that opens and closes, with its spaces below. The row's
 * button toggles a preference kept by workspace id, and the news, the mark and the name sit inside
 * that button. WorkspaceTreeRow adds what stands around it: a button to go there and a menu of
 * actions. Rights are read from the access context, so the branch has to stand inside the provider
 * of its own workspace.
 */
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { useNewsElsewhere } from '#client/shell/sidebar/useNewsElsewhere.ts'
import { SpaceTree } from '#client/spaces/shared/SpaceTree.tsx'
import { useIsWorkspaceOpen } from '#client/spaces/shared/treePreferences.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { useHasTasks } from '#client/ui/frame/useHasTasks.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PlaceRow } from '#client/ui/sidebar/PlaceRow.tsx'
import { SidebarRowArrow, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import type { RecordOf } from '#common/core/records.ts'

/**
 * Behind a dynamic import, so that the code of the menu can be loaded apart from the tree.
 */
const WorkspaceActions = lazyPage(() => import('#client/shell/sidebar/WorkspaceActions.tsx'), 'WorkspaceActions')

interface WorkspaceTreeBranchProps {
  workspace: RecordOf<'Workspace'>
  /** The person is there. */
  isCurrent: boolean
}

/** One workspace among several, with its spaces. It goes by the workspace access around it. */
export function WorkspaceTreeBranch({ workspace, isCurrent }: WorkspaceTreeBranchProps) {
  const t = useText()
  // Unfolding a workspace here does not open it: this changes only what the tree shows, and going
  // there is left to the arrow button of the row.
  const [isOpen, toggle] = useIsWorkspaceOpen(workspace.id)
  // The hook gives a function, which is then asked about this workspace. It answers 0 for the open
  // one.
  const news = useNewsElsewhere()(workspace)
  const hasTasks = useHasTasks()
  // Ties the button to the element it controls. That element stays in the page with hidden set
  // while the branch is closed, so aria-controls still points at something, but the SpaceTree in
  // it is mounted only when open.
  const childrenId = `workspace-tree-${workspace.id}`
  if (!hasTasks) return null
  return (
    <section className="workspace-tree-branch" data-workspace-id={workspace.id} aria-label={workspace.name}>
      <WorkspaceTreeRow workspace={workspace} isCurrent={isCurrent}>
        <button
          type="button"
          aria-current={isCurrent ? 'location' : undefined}
          aria-expanded={isOpen}
          aria-controls={childrenId}
          onClick={toggle}
        >
          <SidebarRowArrow isOpen={isOpen} />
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

interface WorkspaceTreeRowProps extends WorkspaceTreeBranchProps {
  /** The button that opens what lies in it. */
  children: React.ReactNode
}

/**
 * The button is passed in as children, and the tools and the menu are given to PlaceRow apart from
 * it, so clicking them does not count as toggling the branch. The current workspace gets no arrow,
 * since the person is there already.
 */
function WorkspaceTreeRow({ workspace, isCurrent, children }: WorkspaceTreeRowProps) {
  const t = useText()
  const { openWorkspace } = useShellContext()!
  const access = useWorkspaceAccess()
  // Having the right is not enough, the page must be registered too. With neither settings nor the
  // right to manage spaces, the row has no menu.
  const hasSettings = access.canOpenWorkspaceSettings && hasPage('WorkspaceSettings')
  return (
    <PlaceRow
      name={workspace.name}
      tools={
        !isCurrent && (
          <RiridaIconButton label={t('Open {0}', workspace.name)} onClick={() => void openWorkspace(workspace.id)}>
            <RiridaArrowRight size={16} className="rtl:-scale-x-100" />
          </RiridaIconButton>
        )
      }
      menu={(hasSettings || access.canManageSpaces) && <WorkspaceActions workspace={workspace} />}
    >
      {children}
    </PlaceRow>
  )
}
