import './WorkspaceMark.css'
import type { ReactNode } from 'react'
import { useText } from '#client/ui/icons/entities/copy.ts'
import { PictureOr } from '#client/ui/icons/entities/PictureOr.tsx'
import {
  workspaceDisplayName,
  workspaceInitials,
  type WorkspaceLook,
  workspaceLogoUrl,
} from '#client/ui/icons/entities/workspaceLook.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

interface WorkspaceMarkProps {
  workspace: WorkspaceLook | null | undefined
  className?: string
  /** False where no name stands beside it: then it says its name itself. */
  decorative?: boolean
}

/** The logo of a workspace, or its initials. */
export function WorkspaceMark({ workspace, className, decorative = true }: WorkspaceMarkProps) {
  const t = useText()
  const label = t('{0} logo', workspaceDisplayName(workspace))
  return (
    <span
      className={classNames('workspace-identity-mark', className)}
      {...(decorative ? { 'aria-hidden': true } : { role: 'img', 'aria-label': label })}
    >
      <PictureOr src={workspaceLogoUrl(workspace)}>
        <bdi className="workspace-identity-fallback">{workspaceInitials(workspace)}</bdi>
      </PictureOr>
    </span>
  )
}

interface WorkspaceIdentityProps {
  workspace: WorkspaceLook | null | undefined
  /** Instead of the workspace's own name. */
  label?: ReactNode
  detail?: ReactNode
  className?: string
  markClassName?: string
}

/** A workspace's mark with its name, and a quiet line under it. */
export function WorkspaceIdentity({ workspace, label, detail, className, markClassName }: WorkspaceIdentityProps) {
  return (
    <span className={classNames('workspace-identity', className)}>
      <WorkspaceMark workspace={workspace} className={markClassName} />
      <span className="workspace-identity-copy">
        <bdi className="workspace-identity-name">{label ?? workspaceDisplayName(workspace)}</bdi>
        {detail && <span className="workspace-identity-detail">{detail}</span>}
      </span>
    </span>
  )
}
