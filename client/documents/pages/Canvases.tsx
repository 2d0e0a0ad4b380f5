import '#client/documents/documents.css'
import { useSearchParams } from 'react-router'
import { BoardList } from '#client/documents/boards/BoardList.tsx'
import { OpenBoard } from '#client/documents/boards/OpenBoard.tsx'
import { DocumentTabs } from '#client/documents/shared/DocumentTabs.tsx'
import { useWorkspaceOfPage } from '#client/documents/shared/useWorkspaceOfPage.ts'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

/** The whiteboards and mind maps of the workspace, or the one that the address names. */
export default function Canvases() {
  const [search] = useSearchParams()
  const id = search.get('canvas_id') ?? search.get('canvas')
  const isOnTheWay = useWorkspaceOfPage() === 'on the way'
  return (
    <main className="documents-page">
      {isOnTheWay ? (
        <section className="documents-main">
          <DocumentTabs current="Canvases" />
          <WaitingRows className="h-row" />
        </section>
      ) : id ? (
        <OpenBoard key={id} id={id} />
      ) : (
        <BoardList />
      )}
    </main>
  )
}
