/*
 * Shows a whiteboard as a plane of items inside a scrolling view, with a toolbar that adds items
 * and a panel for the selected one. It holds the ids of the selected item and of the one being
 * written in, and hands both down, so the items themselves only report what is done to them.
 * Adding, changing and removing all run through changeElements to the board editor, and the
 * elements it gives back are drawn at the next render. A person who may not edit gets neither
 * toolbar nor panel.
 */
import '#client/documents/boards/boards.css'
import { useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { BoardBar } from '#client/documents/boards/BoardBar.tsx'
import { useText } from '#client/documents/boards/copy.ts'
import { findFreePlace } from '#client/documents/boards/findFreePlace.ts'
import { useBoardEditor } from '#client/documents/boards/useBoardEditor.ts'
import { WhiteboardItem } from '#client/documents/boards/WhiteboardItem.tsx'
import { RiridaCursor } from '#client/ui/icons/RiridaCursor.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaStatusCircle } from '#client/ui/icons/RiridaStatusCircle.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'
import { RiridaStop } from '#client/ui/icons/RiridaStop.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { MOST_PARTS, newPartId, PLANE } from '#common/documents/boards/boardContent.ts'
import type { WhiteboardContent, WhiteboardElement } from '#common/documents/boards/records.ts'

interface WhiteboardEditorProps {
  board: RecordOf<'Canvas'>
  onSaved: () => void
}

/**
 * x and y are no more than a wish: add puts the place it has found over them.
 */
const newSticky = {
  type: 'sticky',
  x: 100,
  y: 100,
  w: 200,
  h: 150,
  textRich: 'New sticky note',
  style: { color: 'yellow' },
} as const
const newShape = (shape: 'rect' | 'ellipse') =>
  ({ type: 'shape', shape, x: 200, y: 200, w: 150, h: 150, style: { stroke: 'black', fill: 'transparent' } }) as const

/** A large plane with notes and shapes. */
export function WhiteboardEditor({ board, onSaved }: WhiteboardEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const editor = useBoardEditor(board)
  const { page, elements } = editor.content as WhiteboardContent
  // The empty string stands for none, here and in writingId.
  const [selectedId, setSelectedId] = useState('')
  const [writingId, setWritingId] = useState('')
  // Serves to find the view that scrolls, which is its parent, and to take the focus when an item
  // goes.
  const plane = useRef<HTMLDivElement>(null)
  const { mayEdit } = editor
  // False without the right to edit, and undefined once no element has the id, so the panel
  // disappears in both cases.
  const selected = mayEdit && elements.find(({ id }) => id === selectedId)
  // A page may leave out its size, and then has that of PLANE.
  const { width = PLANE.width, height = PLANE.height } = page

  // The work is done on the content that the editor hands in, not on the elements of this render.
  // The label in about is passed on as it comes.
  const changeElements = (work: (elements: WhiteboardElement[]) => WhiteboardElement[], about?: string) =>
    editor.change(
      content => ({ ...(content as WhiteboardContent), elements: work((content as WhiteboardContent).elements) }),
      about,
    )

  function add(element: Omit<WhiteboardElement, 'id'>) {
    const id = newPartId('el', elements)
    // The parent is what scrolls, so its offsets tell which part of the plane is in sight.
    const view = plane.current?.parentElement
    // Without a mounted view the search gets the top left corner and the whole width of the plane.
    const seen = { left: view?.scrollLeft ?? 0, top: view?.scrollTop ?? 0, width: view?.clientWidth ?? width }
    const place = findFreePlace(element, elements, seen, { width, height })
    // The order of the spreads counts: place comes last, so that its position wins over the one in
    // the template.
    changeElements(now => [...now, { id, ...element, ...place }])
    // The new item is selected but not written in. As a button it can take the focus, and arrows
    // then move it at once.
    setWritingId('')
    setSelectedId(id)
  }
  // An id that is no longer among the elements leaves them all as they are.
  function change(id: string, patch: Partial<WhiteboardElement>, about?: string) {
    changeElements(now => now.map(element => (element.id === id ? { ...element, ...patch } : element)), about)
  }
  function remove(id: string) {
    changeElements(now => now.filter(element => element.id !== id))
    setSelectedId('')
    // The focused button or text field goes away with its item, and the focus would be lost with
    // it. The plane can take it because of its tabIndex of -1, and preventScroll keeps the view
    // where it is.
    plane.current?.focus({ preventScroll: true })
  }
  /** The one after that which is selected, so that one gets to those that lie under others too. */
  function selectNext() {
    // With nothing selected this is -1, so the next is the first element. With three elements,
    // index 2 leads to 3 % 3 = 0, the first again. On an empty board the remainder is NaN, which
    // finds no element and ends in the empty string.
    const at = elements.findIndex(({ id }) => id === selectedId)
    setSelectedId(elements[(at + 1) % elements.length]?.id ?? '')
  }

  // Turns off the buttons that add. Moving, writing and removing go on as before.
  const isFull = elements.length >= MOST_PARTS
  return (
    <>
      <BoardBar type="WHITEBOARD" editor={editor} onSaved={onSaved}>
        {mayEdit && (
          <div role="toolbar" aria-label={t('Tools')} className="board-tools">
            <Button type="button" variant="ghost" disabled={!elements.length} onClick={selectNext}>
              <RiridaCursor size={16} />
              <span>{t('Select')}</span>
            </Button>
            <Button type="button" variant="ghost" disabled={isFull} onClick={() => add(newSticky)}>
              <RiridaStickyNote size={16} />
              <span>{t('Sticky')}</span>
            </Button>
            <Button type="button" variant="ghost" disabled={isFull} onClick={() => add(newShape('rect'))}>
              <RiridaStop size={16} />
              <span>{t('Rectangle')}</span>
            </Button>
            <Button type="button" variant="ghost" disabled={isFull} onClick={() => add(newShape('ellipse'))}>
              <RiridaStatusCircle size={16} />
              <span>{t('Circle')}</span>
            </Button>
          </div>
        )}
      </BoardBar>
      <div className="whiteboard">
        {/* A picture does not turn round with the language. */}
        <div dir="ltr" className="whiteboard-view">
          <div
            ref={plane}
            tabIndex={-1}
            className="whiteboard-plane"
            style={{ width, height }}
            onPointerDown={event => event.target === event.currentTarget && setSelectedId('')}
          >
            {elements.map(element => (
              <WhiteboardItem
                key={element.id}
                element={element}
                plane={{ width, height }}
                isFixed={!mayEdit}
                isSelected={element.id === selectedId}
                isWriting={element.id === writingId}
                onSelect={setSelectedId}
                onWrite={setWritingId}
                onChange={change}
                onRemove={remove}
              />
            ))}
          </div>
        </div>
        {!elements.length && mayEdit && (
          <div className="whiteboard-empty">
            <AppEmptyState
              icon={RiridaStickyNote}
              title={t('Your whiteboard is ready')}
              description={t('Add a sticky note or shape to start mapping ideas.')}
              action={<Button onClick={() => add(newSticky)}>{t('Sticky')}</Button>}
            />
          </div>
        )}
        {selected && (
          <section aria-label={t('Selected')} className="whiteboard-inspector">
            <b>{t('Selected')}</b>
            <small dir="ltr">{selected.id}</small>
            <small>
              {formatNumber(elements.length, language)} {t('elements')}
            </small>
            <Button type="button" variant="ghost" size="sm" onClick={() => setWritingId(selected.id)}>
              <RiridaPencil size={14} />
              {t('Write')}
            </Button>
            <Button type="button" variant="ghost" size="sm" onClick={() => remove(selected.id)}>
              <RiridaTrash size={14} />
              {t('Delete')}
            </Button>
            <small className="whiteboard-keys">
              {t('Arrows move it, with Shift they change its size. Enter writes in it.')}
            </small>
          </section>
        )}
      </div>
    </>
  )
}
