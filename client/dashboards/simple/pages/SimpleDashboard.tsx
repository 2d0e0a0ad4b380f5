/*
 * Shows the pages of the simple dashboard one at a time, with their title, navigation and actions,
 * and puts the editor in their place while somebody arranges them. `useSimplePages` supplies the
 * pages and the one in view; buttons and swipes lead through `goSlide` or `edit`. A failed read, a
 * pending read and the editor each return early, in that order, so the editor opens only on pages
 * that were read. A `layout` in the address opens the dialog for a new page on top.
 */
import '#client/dashboards/simple/simple.css'
import { Suspense, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { lazyPage, showOpening } from '#client/core/navigation/lazyPage.ts'
import { SimpleWidgetGrid } from '#client/dashboards/board/SimpleWidgetGrid.tsx'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { useSimplePages } from '#client/dashboards/shared/useSimplePages.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import { focusPage } from '#client/dashboards/simple/focusPage.ts'
import { SimpleDashboardActions } from '#client/dashboards/simple/SimpleDashboardActions.tsx'
import { SimplePageNavigation } from '#client/dashboards/simple/SimplePageNavigation.tsx'
import { useSlideSwipe } from '#client/dashboards/simple/useSlideSwipe.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { HOME_PAGE, MOST_PAGES } from '#common/dashboards/simple/limits.ts'

const SimpleWidgetEditor = lazyPage(
  () => import('#client/dashboards/simple/SimpleWidgetEditor.tsx'),
  'SimpleWidgetEditor',
)
// Below the first look.
const SimpleApps = lazyPage(async () => {
  // `SimpleApps` is a named export, while the lazy pages here are handed over as modules with a
  // default one.
  const { SimpleApps } = await import('#client/shell/shared/SimpleApps.tsx')
  return { default: SimpleApps }
}, 'SimpleApps')
const NewPageDialog = lazyPage(() => import('#client/dashboards/simple/NewPageDialog.tsx'), 'NewPageDialog')

/** The home of the simple view: pages of small windows into the apps, and below the first one all apps. */
export default function SimpleDashboard() {
  const { enabled } = useSimpleView()
  const { workspace } = useWorkspaceAccess()
  // The key makes React mount `Pages` anew for another workspace, so that an open editor or the
  // last page seen does not carry over.
  return enabled && <Pages key={workspace?.id} />
}

function Pages() {
  const t = useText()
  const { ready, failed, retry, book, slide, goSlide } = useSimplePages()
  const [search, changeSearch] = useSearchParams()
  // 'ended' differs from null only in the focus: after the editor closes, the page takes
  // `focusPage` as its ref, while on a first visit the focus stays where it is.
  const [editing, setEditing] = useState<'now' | 'ended' | null>(null)
  const { pages } = book
  // Compares by identity, so `slide` has to be one of the objects in `pages`, not a copy.
  const at = pages.indexOf(slide)
  // Past either end there is no page: a step of -1 from the first looks up `pages[-1]`, which is
  // undefined, and nothing turns.
  const swipe = useSlideSwipe(step => pages[at + step] && goSlide(pages[at + step]!.id))

  // A page comes in from the side on which it lies.
  const [seen, setSeen] = useState({ id: slide.id, at, isBack: false })
  // Set while rendering, so React renders again at once, before a section with the old direction
  // appears. The ids are equal by then, which ends the loop. Going from the page at 2 to the one
  // at 0 gives `isBack` true, as 0 < 2.
  if (seen.id !== slide.id) setSeen({ id: slide.id, at, isBack: at < seen.at })

  // The hooks have to stay above these returns, or their number would differ between renders.
  if (failed)
    return (
      <AppPage>
        <Notice tone="danger" onRetry={retry}>
          {t('Your dashboard could not be read.')}
        </Notice>
      </AppPage>
    )
  if (!ready) return <ContentSkeleton page />
  if (editing === 'now')
    return (
      <LateContent name="editor" waiting={<ContentSkeleton page />}>
        <SimpleWidgetEditor onClose={() => setEditing('ended')} />
      </LateContent>
    )

  /** The page stays in sight until it can be arranged. */
  function edit() {
    const loading = SimpleWidgetEditor.preload()
    showOpening(loading)
    const open = () => setEditing('now') // which says what is wrong if it could not be loaded
    // `open` is given for both outcomes, so a failed load also leads to the editor, and its
    // rejection does not go unhandled.
    loading.then(open, open)
  }
  const isHome = slide.id === HOME_PAGE
  // Null means that the address has no `layout`; an empty one still opens the dialog. Closing
  // clears the address, or the dialog would stay open, and replaces the entry in the history so
  // that going back does not open it again.
  const layout = search.get('layout')
  return (
    <AppPage ref={editing ? focusPage : undefined} tabIndex={-1} className="simple-page" {...swipe}>
      <AppPageHeader
        title={
          <span className="simple-title">
            <bdi>{isHome ? t('Dashboard') : slide.title}</bdi>
            {pages.map(({ id, title }) => (
              <i key={id} data-name={id === HOME_PAGE ? t('Dashboard') : title} />
            ))}
          </span>
        }
        accessory={<SimplePageNavigation />}
        actions={<SimpleDashboardActions onEdit={edit} />}
      />
      <section
        key={slide.id}
        aria-label={slide.title || t('Overview')}
        data-back={seen.isBack}
        className="simple-page-content"
      >
        <SimpleWidgetGrid page={slide} />
        {slide.hidden && slide.widgets.length > 0 && (
          <p className="text-muted">{t('The widgets of this page are hidden.')}</p>
        )}
        {!isHome && !slide.widgets.length && (
          <AppEmptyState
            title={t('Nothing here yet')}
            description={t('Put small windows into your apps on this page.')}
            action={<Button onClick={edit}>{t('Customize')}</Button>}
          />
        )}
        {isHome && (
          <LateContent name="apps">
            <SimpleApps />
          </LateContent>
        )}
      </section>
      {layout !== null && pages.length < MOST_PAGES && (
        <Suspense>
          <NewPageDialog layout={layout} onClose={() => changeSearch({}, { replace: true })} />
        </Suspense>
      )}
    </AppPage>
  )
}
