import '#client/documents/documents.css'
import { useSearchParams } from 'react-router'
import { BoardList } from '#client/documents/boards/BoardList.tsx'
import { OpenBoard } from '#client/documents/boards/OpenBoard.tsx'

/** The whiteboards and mind maps of the workspace, or the one that the address names. */
export default function Canvases() {
  const [search] = useSearchParams()
  const id = search.get('canvas_id') ?? search.get('canvas')
  return <main className="documents-page">{id ? <OpenBoard key={id} id={id} /> : <BoardList />}</main>
}
