import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/transfer/copy.ts'
import { ExportPanel } from '#client/transfer/ExportPanel.tsx'
import { ImportPanel } from '#client/transfer/ImportPanel.tsx'
import { SectionState } from '#client/ui/settings/SectionState.tsx'

/** Brings data of the workspace in and out as files. */
export default function WorkspaceTransfer() {
  const t = useText()
  const access = useWorkspaceAccess()
  const { record: workspace } = useRecord('Workspace', access.workspace?.id)
  // The newest, whoever has started it.
  const imports = useRecords('WorkspaceImport', { sort: '-created_date', limit: 1 })
  const isLoading = !workspace || (imports.isLoading && !imports.records.length)
  return (
    <SectionState label={t('Imports / Exports')} isLoading={isLoading} error={imports.error} onRetry={imports.reload}>
      {workspace && (
        <>
          <ImportPanel key={workspace.id} workspace={workspace} latest={imports.records[0]} />
          <ExportPanel workspace={workspace} />
        </>
      )}
    </SectionState>
  )
}
