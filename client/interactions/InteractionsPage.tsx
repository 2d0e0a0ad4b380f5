import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { Connections } from '#client/interactions/hub/Connections.tsx'
import { InteractionView } from '#client/interactions/InteractionView.tsx'

interface InteractionsPageProps {
  /** Which tab an interaction opens with. */
  initialTab?: string
  /** The address of the page around it, if that is not the one of the interactions. */
  surfacePath?: string
  /** Where all of them stand, if that is not the same page. */
  listPath?: string
}

/** The connections of the open workspace, or one of them. It stands on a page of its own, and on others. */
export function InteractionsPage({ initialTab = 'overview', surfacePath, listPath }: InteractionsPageProps) {
  const { workspace } = useWorkspaceAccess()
  const [address] = useSearchParams()
  const id = address.get('interaction')
  if (!workspace?.id) return null
  const frame = { workspaceId: workspace.id, surfacePath }
  return id ? (
    <InteractionView key={id} id={id} initialTab={initialTab} listPath={listPath ?? surfacePath} {...frame} />
  ) : (
    <Connections key={workspace.id} {...frame} />
  )
}
