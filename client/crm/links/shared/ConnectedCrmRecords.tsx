import { Suspense } from 'react'
import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { LinkedKind } from '#common/crm/links/records.ts'

const ConnectedCrmRecordsPanel = lazyPage<ConnectedCrmRecordsProps>(
  () => import('#client/crm/links/ConnectedCrmRecordsPanel.tsx'),
  'ConnectedCrmRecords',
)

export interface ConnectedCrmRecordsProps {
  /** What is open, such as a task. */
  sourceEntity: LinkedKind
  sourceId: string
  workspaceId?: string | null
  /** Called when somebody goes to a record. */
  onNavigate?: () => void
}

/**
 * Leads from a task, a document or a conversation to the deals, tickets and leads to which it belongs. It stands in a row of buttons,
 * first where these end the row, so that nothing moves when it comes. For whoever does not use the CRM it loads and asks nothing.
 */
export function ConnectedCrmRecords(props: ConnectedCrmRecordsProps) {
  const access = useOptionalWorkspaceAccess()
  const isElsewhere = !!props.workspaceId && props.workspaceId !== access?.workspace?.id
  if (!access?.canAccessApp('crm') || isElsewhere) return null
  return (
    <Suspense>
      <ConnectedCrmRecordsPanel key={props.sourceId} {...props} />
    </Suspense>
  )
}
