import '#client/documents/boards/boards.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { BoardMenu } from '#client/documents/boards/BoardMenu.tsx'
import { useText } from '#client/documents/boards/copy.ts'
import { formatCanvasDate } from '#client/documents/boards/formatCanvasDate.ts'
import { NewBoardDialog } from '#client/documents/boards/NewBoardDialog.tsx'
import { DocumentTabs } from '#client/documents/shared/DocumentTabs.tsx'
import { RiridaNetwork } from '#client/ui/icons/RiridaNetwork.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { IconTile } from '#client/ui/kit/IconTile.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** All boards that the person may see, the latest change first. */
export function BoardList() {
  const t = useText()
  const { language } = useLanguage()
  const [isNew, setIsNew] = useState(false)
  const list = useRecords('Canvas', { sort: '-updated_date', projection: 'canvas_list', limit: 100 })
  const { records: boards, hasMore, isLoading, error, loadMore, reload } = list
  const { isGuest, isIntern } = useWorkspaceAccess()
  // Others draw where somebody has let them.
  const create = !isGuest && !isIntern && <Button onClick={() => setIsNew(true)}>{t('New board')}</Button>
  return (
    <section className="documents-main">
      <DocumentTabs current="Canvases" />
      <AppPageHeader title={t('Whiteboards')} actions={boards.length > 0 && create} />
      {!boards.length &&
        (isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <AppEmptyState
            illustration={<EmptyListDrawing />}
            title={t('No boards yet')}
            description={t('Put ideas on a whiteboard, or let them branch in a mind map.')}
            action={create}
          />
        ))}
      {boards.length > 0 && (
        <ul className="board-list">
          {boards.map(board => {
            const isMap = board.type === 'MINDMAP'
            return (
              <li key={board.id} className="board-card">
                <IconTile icon={isMap ? RiridaNetwork : RiridaStickyNote} />
                <Link to={createPageUrl('Canvases', { canvas_id: board.id })}>
                  <b>
                    <bdi>{board.title}</bdi>
                  </b>
                  <small>
                    {isMap ? t('Mind map') : t('Whiteboard')} · {formatCanvasDate(board.updated_date, language)}
                  </small>
                </Link>
                <BoardMenu board={board} />
              </li>
            )
          })}
          {hasMore && (
            <li>
              <Button variant="secondary" busy={isLoading} onClick={loadMore}>
                {t('Show more')}
              </Button>
            </li>
          )}
        </ul>
      )}
      {isNew && <NewBoardDialog onClose={() => setIsNew(false)} />}
    </section>
  )
}
