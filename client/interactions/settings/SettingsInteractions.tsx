import { InteractionsPage } from '#client/interactions/InteractionsPage.tsx'

/** The connections, as a section of the workspace's settings. */
export default function SettingsInteractions() {
  return (
    <div className="flex flex-col gap-xl">
      <InteractionsPage surfacePath="/WorkspaceSettings?section=interactions" />
    </div>
  )
}
