import { createContext, use } from 'react'
import type { DocumentNode } from '#common/documents/documentNode.ts'

/** What the rows of the page ask of it. */
export interface DocumentsPage {
  workspaceId: string
  /** The library or folder that is open. */
  container?: string
  /** Something is being done with an item right now. */
  isBusy: boolean
  showDetails: (item: DocumentNode) => void
  rename: (item: DocumentNode) => void
  share: (item: DocumentNode) => void
  move: (items: readonly DocumentNode[]) => void
  trash: (items: readonly DocumentNode[]) => void
  restore: (items: readonly DocumentNode[]) => void
  toggleFavorite: (item: DocumentNode) => void
  download: (item: DocumentNode) => void
  openLocation: (id: string) => void
  /** Only where people have given the items an order, and all of them show. */
  step?: (item: DocumentNode, by: -1 | 1) => void
  isFirst: (item: DocumentNode) => boolean
  isLast: (item: DocumentNode) => boolean
}

export const DocumentsPageContext = createContext<DocumentsPage | null>(null)

export function useDocumentsPage() {
  const page = use(DocumentsPageContext)
  if (!page) throw new Error('This stands on the page of the documents')
  return page
}
