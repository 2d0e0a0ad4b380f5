import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { ExportPanel } from '#client/transfer/ExportPanel.tsx'
import { ImportPanel } from '#client/transfer/ImportPanel.tsx'

/** Brings data of the workspace in and out as files. */
export default function WorkspaceTransfer() {
  const access = useWorkspaceAccess()
  const { record: workspace } = useRecord('Workspace', access.workspace?.id)
  if (!workspace) return null
  return (
    <>
      <ImportPanel key={workspace.id} workspace={workspace} />
      <ExportPanel workspace={workspace} />
    </>
  )
}
