import type { ReactNode } from 'react'
import { TreeContext } from '#client/spaces/tree/TreeContext.ts'
import { useTreeOf } from '#client/spaces/tree/useTreeOf.ts'

/** Around places of one workspace, for their rows and menus. It follows the workspace access around it. */
export const TreeOf = ({ workspaceId, children }: { workspaceId: string; children: ReactNode }) => (
  <TreeContext value={useTreeOf(workspaceId)}>{children}</TreeContext>
)
