import PeopleDirectory from '#client/people/PeopleDirectory.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

export default function Members() {
  return (
    <AppPage>
      <PeopleDirectory />
    </AppPage>
  )
}
