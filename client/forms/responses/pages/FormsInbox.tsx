import { Navigate, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import ResponsesInbox from '#client/forms/responses/ResponsesInbox.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** The responses are a tab of the office. Who has forms but no office finds them here. */
export default function FormsInbox() {
  const { canAccessApp } = useWorkspaceAccess()
  const [address] = useSearchParams()
  if (!canAccessApp('office'))
    return (
      <AppPage>
        <ResponsesInbox />
      </AppPage>
    )
  const query = new URLSearchParams(address)
  query.set('tab', 'correspondence')
  return <Navigate to={`/OfficeAutomation?${query}`} replace />
}
