import { RoleList } from '#client/roles/RoleList.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

export default function Roles() {
  return (
    <AppPage>
      <RoleList />
    </AppPage>
  )
}
