import { InteractionsPage } from '#client/interactions/InteractionsPage.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** With which workspaces this one works together. */
export default function Interactions() {
  return (
    <AppPage>
      <InteractionsPage />
    </AppPage>
  )
}
