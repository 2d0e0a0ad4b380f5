import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { DocTreeNode } from '#common/documents/docs/docTree.ts'

/** Asks in which folder a document or a folder is to lie. */
export const openDocMove = createDialog<{ node: DocTreeNode }>(() => import('#client/documents/docs/MoveDoc.tsx'))
