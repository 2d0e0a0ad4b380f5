import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { DocNodeMenu } from '#client/documents/docs/DocNodeMenu.tsx'
import { type DocumentsPage, DocumentsPageContext } from '#client/documents/list/documentsPage.ts'
import { SelectionBar } from '#client/documents/list/SelectionBar.tsx'
import { useDocumentActions } from '#client/documents/useDocumentActions.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { DocTreeNode } from '#common/documents/docs/docTree.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'

const folder = { id: 'plans', name: 'Plans', kind: 'FOLDER', rank: 4, details: { tags: [] } }
const node = { ...folder, node_type: 'FOLDER', folder } as unknown as DocTreeNode

const Library = () => (
  <DocumentsPageContext value={useDocumentActions() as unknown as DocumentsPage}>
    <SelectionBar items={[folder as unknown as DocumentNode]} onClear={() => {}} onTag={async () => true} />
  </DocumentsPageContext>
)

test.each([
  { where: 'a library', page: <Library />, calls: ['countClosedWithin', 'trashLibraryItems'] },
  { where: 'the documents', page: <DocNodeMenu node={node} />, calls: ['countClosedInDocFolder', 'deleteDocFolder'] },
])(
  'nobody sends a folder of $where to the trash again while the server looks what lies in it',
  async ({ page, calls }) => {
    const called: string[] = []
    httpClient.transport = async ({ url }) => {
      called.push(url!.split('/').at(-1)!)
      return { status: 200, data: { data: 0 } }
    }
    render(page, { wrapper: AppDialogsProvider })
    function findButton() {
      const menu = screen.queryByRole('button', { name: 'Actions for Plans' })
      if (menu) fireEvent.keyDown(menu, { key: 'Enter' })
      return screen.getByRole(menu ? 'menuitem' : 'button', { name: 'Move to trash' })
    }
    const isClosed = () => findButton().matches('[disabled], [aria-disabled=true]')
    fireEvent.click(findButton())
    expect(isClosed()).toBe(true)
    await waitFor(() => expect(called).toEqual(calls))
    await waitFor(() => expect(isClosed()).toBe(false))
  },
)
