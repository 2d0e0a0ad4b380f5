import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export const openConnectDrive = createDialog<{
  providers?: readonly { id: string; name: string }[]
  onConnected?: (connection: string) => void
}>(() => import('#client/documents/drives/ConnectDriveDialog.tsx'))

export const openSourceSettings = createDialog<{ connection: RecordOf<'DocumentConnection'> }>(
  () => import('#client/documents/drives/SourceSettingsDialog.tsx'),
)
