import type { ReactNode } from 'react'
import { TreeContext } from '#client/spaces/tree/TreeContext.ts'
import { useTreeOf } from '#client/spaces/tree/useTreeOf.ts'
import { PlaceAccess } from '#client/ui/frame/PlaceAccess.tsx'

interface TreeOfProps {
  workspaceId: string | null | undefined
  children: ReactNode
}

/** Around places of one workspace, for their rows and menus. A partner's stand among the own ones, within another of these. */
export const TreeOf = ({ workspaceId, children }: TreeOfProps) => (
  <PlaceAccess workspaceId={workspaceId}>
    <Tree workspaceId={workspaceId ?? ''}>{children}</Tree>
  </PlaceAccess>
)

const Tree = ({ workspaceId, children }: { workspaceId: string; children: ReactNode }) => (
  <TreeContext value={useTreeOf(workspaceId)}>{children}</TreeContext>
)
