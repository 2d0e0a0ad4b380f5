/*
 * Loads one board by its id and shows it under the document tabs, with a header, a menu and the
 * editor that fits its type. Until there is a board, it shows the loading or error state, or a
 * notice that the board is not here. After a save the editor calls reload, which reads the record
 * again.
 */
import { Link, useNavigate } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { BoardMenu } from '#client/documents/boards/BoardMenu.tsx'
import { useText } from '#client/documents/boards/copy.ts'
import { MindMapEditor } from '#client/documents/boards/MindMapEditor.tsx'
import { WhiteboardEditor } from '#client/documents/boards/WhiteboardEditor.tsx'
import { DocumentTabs } from '#client/documents/shared/DocumentTabs.tsx'
import { ClosedItem } from '#client/sharing/shared/ClosedItem.tsx'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** One board, over the whole page. */
export function OpenBoard({ id }: { id: string }) {
  const t = useText()
  const navigate = useNavigate()
  const { record: board, isLoading, error, reload } = useRecord('Canvas', id)
  const back = createPageUrl('Canvases')

  function content() {
    // An error or a reload counts here only while there is no board. One that is already shown
    // keeps its editor mounted, and with it the state of that editor.
    if (!board && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
    // Neither loading nor failed, and still no record.
    if (!board)
      return (
        <ClosedItem
          kind="Canvas"
          id={id}
          title={t('This board is not here')}
          back={
            <Button asChild variant="secondary">
              <Link to={back}>{t('All boards')}</Link>
            </Button>
          }
        />
      )
    // Every type but MINDMAP opens as a whiteboard. The capital letter matters: JSX would take a
    // lower-case name for an HTML tag.
    const Editor = board.type === 'MINDMAP' ? MindMapEditor : WhiteboardEditor
    return (
      <>
        <AppPageHeader
          className="flex-nowrap"
          eyebrow={
            <Link to={back} className="flex items-center gap-xs">
              <RiridaArrowLeft size={12} className="rtl:-scale-x-100" />
              {t('All boards')}
            </Link>
          }
          title={<bdi>{board.title}</bdi>}
          actions={<BoardMenu board={board} onDeleted={() => void navigate(back)} />}
        />
        <Editor board={board} onSaved={reload} />
      </>
    )
  }
  return (
    <section className="documents-main">
      <DocumentTabs current="Canvases" />
      {content()}
    </section>
  )
}
