import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { Slot, type Slots } from '#client/ui/frame/Slot.tsx'

/**
 * Leads from a task, a document or a conversation to the deals, tickets and leads to which it belongs. It stands in a row of buttons,
 * first where these end the row, so that nothing moves when it comes. For whoever does not use the CRM it loads and asks nothing.
 */
export function ConnectedCrmRecords(props: Slots['ConnectedCrmRecords']) {
  const access = useOptionalWorkspaceAccess()
  const isElsewhere = !!props.workspaceId && props.workspaceId !== access?.workspace?.id
  if (!access?.canAccessApp('crm') || isElsewhere) return null
  return <Slot key={props.sourceId} name="ConnectedCrmRecords" with={props} />
}
