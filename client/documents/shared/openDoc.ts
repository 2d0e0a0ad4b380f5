import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Opens a document over the page, to write in it. `title` says what it is there, such as "Event document". */
export const openDoc = createDialog<{ id: string; title: string }>(() => import('#client/documents/docs/DocDialog.tsx'))
