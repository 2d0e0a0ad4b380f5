import { TeamList } from '#client/teams/shared/TeamList.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

export default function Teams() {
  return (
    <AppPage>
      <TeamList />
    </AppPage>
  )
}
