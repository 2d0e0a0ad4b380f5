/*
 * Wraps a button in a menu that switches between workspaces and offers a few actions. The
 * workspaces form a radio group whose value is the open one, and choosing another goes through
 * openWorkspace. Suspended workspaces are read separately and listed after them, with the reason,
 * but can not be chosen. Editing priorities and inviting people concern the open workspace, so
 * they need one as well as the permission, while making a new workspace is offered to everybody.
 */
import type { ReactElement } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getSuspendedWorkspaces } from '#client/core/session/suspendedWorkspaces.ts'
import { useWorkspaceBadges } from '#client/inbox/shared/useWorkspaceBadges.ts'
import { openInvitePeople } from '#client/people/shared/openInvitePeople.ts'
import { openNewWorkspace } from '#client/shell/shared/openNewWorkspace.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { openTaskPriorityManager } from '#client/tasks/shared/openTaskPriorityManager.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { hasAnyPermission } from '#common/access/permissions.ts'
import { INVITING } from '#common/workspaces/workspaceInvitePolicy.ts'

/**
 * Kept outside the component so that useAnswer gets the same function at each render, not a new
 * one.
 */
const readSuspended = () => getSuspendedWorkspaces({})

/**
 * Whoever renders the menu holds its open state: open and onOpenChange are passed straight on to
 * DropdownMenu.
 */
interface WorkspaceMenuProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The button that opens it. */
  children: ReactElement
}

/** The person's workspaces, with what is new in each, and the way to a new one. */
export default function WorkspaceMenu({ children, ...layer }: WorkspaceMenuProps) {
  const t = useText()
  // The assertion means that this menu must be rendered within a shell. The open workspace may
  // still be missing, which is why it is checked below before its id or name is used.
  const { workspace, workspaces, openWorkspace } = useShellContext()!
  const { canManageSpaces, permissions } = useWorkspaceAccess()
  const badges = useWorkspaceBadges()
  // There is no answer at first, and the list below is then simply left out, so the menu does not
  // wait for it.
  const { answer: suspended } = useAnswer(readSuspended)
  const go = (id: string) => void openWorkspace(id)
  return (
    <DropdownMenu {...layer}>
      <DropdownMenuTrigger>{children}</DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup value={workspace?.id} onValueChange={go}>
          {workspaces.map(each => {
            // A workspace without badges, or with only one of the two numbers, counts the rest as
            // 0: an inbox of 2 and no chat gives 2. The sum is shown only beside workspaces other
            // than the open one.
            const { inbox = 0, chat = 0 } = badges[each.id] ?? {}
            return (
              <DropdownMenuRadioItem key={each.id} value={each.id}>
                <WorkspaceIdentity workspace={each} />
                {each.id !== workspace?.id && (
                  <ShellCountBadge value={inbox + chat} ariaLabel={t('{0} new', inbox + chat)} className="ms-auto" />
                )}
              </DropdownMenuRadioItem>
            )
          })}
          {suspended?.map(({ id, name, reason }) => (
            <DropdownMenuRadioItem key={id} value={id} disabled>
              <span className="grid">
                {t('{0} is suspended', name)}
                <small className="whitespace-pre-line text-muted">{reason}</small>
              </span>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
        <DropdownMenuSeparator />
        {workspace && canManageSpaces && (
          <DropdownMenuItem
            onSelect={() =>
              openTaskPriorityManager({ scope: { type: 'workspace', id: workspace.id }, name: workspace.name })
            }
          >
            <RiridaFlag size={16} />
            {t('Edit priorities')}
          </DropdownMenuItem>
        )}
        {workspace && hasAnyPermission(permissions, INVITING) && (
          <DropdownMenuItem onSelect={() => openInvitePeople()}>
            <RiridaUserPlus size={16} />
            {t('Invite people')}
          </DropdownMenuItem>
        )}
        <DropdownMenuItem onSelect={() => openNewWorkspace()}>
          <RiridaPlus size={16} />
          {t('New workspace')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
