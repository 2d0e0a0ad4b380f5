import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Shows how a document was saved, the newest first. Whoever has typed over somebody else's text saves theirs from there. */
export const openDocVersions = createDialog<{ id: string; version?: string }>(
  () => import('#client/documents/docs/DocVersions.tsx'),
)
