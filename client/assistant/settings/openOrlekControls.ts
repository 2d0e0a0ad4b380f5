import { createDialog } from '#client/ui/kit/createDialog.ts'

export type ControlsSection = 'attendance' | 'briefing' | 'permissions' | 'preparation'

/** What the assistant may do and keep in mind, where it goes, and what it prepares. */
export const openOrlekControls = createDialog<{ section?: ControlsSection }>(
  () => import('#client/assistant/settings/OrlekControlsDialog.tsx'),
)
