import '#client/dashboards/simple/editor.css'
import { Suspense, useCallback, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { ArrangedWidgetGrid } from '#client/dashboards/board/ArrangedWidgetGrid.tsx'
import { useText } from '#client/dashboards/simple/copy.ts'
import { findChangedPins } from '#client/dashboards/simple/findChangedPins.ts'
import { focusPage } from '#client/dashboards/simple/focusPage.ts'
import { useBookAtOpening } from '#client/dashboards/simple/useBookAtOpening.ts'
import { WidgetSettings } from '#client/dashboards/simple/WidgetSettings.tsx'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { isSame } from '#common/core/isSame.ts'
import { HOME_PAGE } from '#common/dashboards/simple/limits.ts'
import { MOST_WIDGETS, type SimplePage, type SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { availableHomeWidgets, defaultHomeWidgets } from '#common/dashboards/simpleHome.ts'

const WidgetGallery = lazyPage(() => import('#client/dashboards/simple/WidgetGallery.tsx'), 'WidgetGallery')

/** Arranges the page that is shown. Nothing is stored before all of it is saved. */
export default function SimpleWidgetEditor({ onClose }: { onClose: () => void }) {
  const t = useText()
  const access = useWorkspaceAccess()
  const { confirm } = useAppDialogs()
  const { book, slide, records, isStale, save } = useBookAtOpening()
  const [pages, setPages] = useState(book.pages)
  const [opened, setOpened] = useState<SimpleWidgetItem | null>(null)
  const [isAdding, setIsAdding] = useState(false)
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const { title, widgets } = pages.find(({ id }) => id === slide.id)!
  const isFull = widgets.length >= MOST_WIDGETS
  useLeaveQuestion(!isSame(pages, book.pages))

  const changePage = (pageId: string, change: (now: SimplePage) => SimplePage) =>
    setPages(now => now.map(page => (page.id === pageId ? change(page) : page)))
  const changeWidgets = useCallback(
    (change: (now: SimpleWidgetItem[]) => SimpleWidgetItem[]) =>
      setPages(now => now.map(page => (page.id === slide.id ? { ...page, widgets: change(page.widgets) } : page))),
    [slide.id],
  )

  async function reset() {
    const isSure = await confirm({
      title: t('Go back to the widgets of the first day?'),
      confirmLabel: t('Reset layout'),
      cancelLabel: t('Cancel'),
      tone: 'danger',
    })
    if (!isSure) return
    const allowed = availableHomeWidgets(access)
    const first = defaultHomeWidgets.filter(({ id }) => allowed.includes(id))
    changePage(HOME_PAGE, now => ({ ...now, hidden: false, widgets: first }))
  }

  async function saveAll() {
    setIsSaving(true)
    setProblem(undefined)
    try {
      await save(pages, findChangedPins(widgets, { book, records, workspaceId: access.workspace!.id! }))
      onClose()
    } catch (error) {
      setProblem(error)
      setIsSaving(false)
    }
  }

  return (
    <AppPage ref={focusPage} tabIndex={-1} className="simple-page simple-editor" data-mobile-pull-refresh-ignore>
      <AppPageHeader
        title={<bdi>{slide.id === HOME_PAGE ? t('Dashboard') : title}</bdi>}
        accessory={<p>{t('Drag a widget to move it, its corner to resize it.')}</p>}
        actions={
          <>
            {slide.id === HOME_PAGE && (
              <Button variant="ghost" disabled={isSaving} onClick={() => void reset()}>
                {t('Reset layout')}
              </Button>
            )}
            <Button variant="outline" disabled={isFull} onClick={() => setIsAdding(true)}>
              <RiridaPlus size={16} aria-hidden />
              {t('Add widget')}
            </Button>
            <span className="simple-editor-done">
              <Button variant="ghost" disabled={isSaving} onClick={onClose}>
                {t('Cancel')}
              </Button>
              <Button busy={isSaving} disabled={isStale} onClick={() => void saveAll()}>
                {t('Save')}
              </Button>
            </span>
          </>
        }
      />
      <ErrorNotice error={problem} />
      <ArrangedWidgetGrid widgets={widgets} onChange={changeWidgets} onSettings={setOpened}>
        {!isFull && (
          <button type="button" className="simple-editor-add" onClick={() => setIsAdding(true)}>
            <RiridaPlus size={16} aria-hidden />
            {t('Add a widget here')}
          </button>
        )}
      </ArrangedWidgetGrid>
      {opened && (
        <WidgetSettings id={opened.id} widgets={widgets} onChange={changeWidgets} onClose={() => setOpened(null)} />
      )}
      {isAdding && (
        <Suspense>
          <WidgetGallery
            pages={pages}
            shown={slide.id}
            records={records}
            onAdd={(pageId, widget) => changePage(pageId, now => ({ ...now, widgets: [...now.widgets, widget] }))}
            onClose={() => setIsAdding(false)}
          />
        </Suspense>
      )}
    </AppPage>
  )
}
