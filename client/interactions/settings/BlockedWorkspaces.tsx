import { useState } from 'react'
import { WorkspaceFinder } from '#client/interactions/finding/WorkspaceFinder.tsx'
import { useText } from '#client/interactions/settings/copy.ts'
import { useBlockedNames } from '#client/interactions/settings/useBlockedNames.ts'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import type { WorkspaceSummary } from '#common/interactions/places.ts'

interface BlockedWorkspacesProps {
  workspaceId: string
  blocked: readonly string[]
  onChange: (ids: readonly string[]) => void
}

/** The workspaces that are kept away, and a search for further ones. */
export function BlockedWorkspaces({ workspaceId, blocked, onChange }: BlockedWorkspacesProps) {
  const t = useText()
  const [added, setAdded] = useState<readonly WorkspaceSummary[]>([])
  const known = [...useBlockedNames(workspaceId), ...added]
  return (
    <div className="grid gap-md">
      {blocked.length > 0 && (
        <ul className="grid gap-sm">
          {blocked.map(id => {
            const workspace = known.find(each => each.id === id) ?? { id, name: t('Workspace') }
            return (
              <li key={id} className="flex items-center gap-sm">
                <WorkspaceIdentity workspace={workspace} className="flex-1" />
                <Button
                  size="sm"
                  variant="secondary"
                  aria-label={t('Unblock {0}', workspace.name)}
                  onClick={() => onChange(blocked.filter(each => each !== id))}
                >
                  {t('Unblock')}
                </Button>
              </li>
            )
          })}
        </ul>
      )}
      <WorkspaceFinder
        purpose="block"
        workspaceId={workspaceId}
        leftOut={blocked}
        onChoose={workspace => {
          setAdded([...added, workspace])
          onChange([...blocked, workspace.id])
        }}
      />
    </div>
  )
}
