import { createDialog } from '#client/ui/kit/createDialog.ts'

/** What the assistant may do and keep in mind, where it goes, and what it prepares. */
export const openOrlekControls = createDialog(() => import('#client/assistant/settings/OrlekControlsDialog.tsx'))
