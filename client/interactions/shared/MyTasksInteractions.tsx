import { InteractionsPage } from '#client/interactions/InteractionsPage.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** What a partner shares, among the person's own tasks. */
export default function MyTasksInteractions() {
  return (
    <AppPage>
      <InteractionsPage initialTab="tasks" surfacePath="/MyTasks" listPath="/Interactions" />
    </AppPage>
  )
}
