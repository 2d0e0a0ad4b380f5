import { Navigate, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import FormList from '#client/forms/lists/FormList.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** The forms are a tab of the office. Who has forms but no office finds them here. */
export default function Forms() {
  const { canAccessApp } = useWorkspaceAccess()
  const [address] = useSearchParams()
  if (!canAccessApp('office'))
    return (
      <AppPage>
        <FormList />
      </AppPage>
    )
  const query = new URLSearchParams(address)
  query.set('tab', 'forms')
  return <Navigate to={`/OfficeAutomation?${query}`} replace />
}
