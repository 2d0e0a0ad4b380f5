/*
 * Draws the dashboard page, as widgets or as charts, with its header, notices and operations. The
 * outer component waits for workspace and access and builds a scope from them; the inner one reads
 * the stored choices, counts the work for the chosen list and passes the resulting figures down.
 * View, layout, list and charts are preferences, whereas arranging and open dialogs are state that
 * ends with the component. Charts and the button that creates them share their selection through
 * one preference.
 */
import { useState } from 'react'
import '#client/dashboards/work/dashboard.css'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { usePreference } from '#client/core/device/usePreference.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useToday } from '#client/core/text/clock.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { type ChosenChart, idOfChart, readCharts } from '#client/dashboards/charts/chartSelection.ts'
import { DashboardTabs } from '#client/dashboards/shared/DashboardTabs.tsx'
import { useText } from '#client/dashboards/work/copy.ts'
import { type Figures, FiguresContext } from '#client/dashboards/work/FiguresContext.ts'
import { ListChoice } from '#client/dashboards/work/ListChoice.tsx'
import { useFigureRows } from '#client/dashboards/work/useFigureRows.ts'
import { useOpenList } from '#client/dashboards/work/useOpenList.ts'
import { useWorkFigures } from '#client/dashboards/work/useWorkFigures.ts'
import { WidgetBoard } from '#client/dashboards/work/WidgetBoard.tsx'
import {
  type DashboardWidgetInstance,
  defaultLayout,
  readLayout,
  WIDGET_LAYOUT,
} from '#client/dashboards/work/widgetLayout.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

// What draws charts is large, and most people look at numbers.
const ChartBoard = lazyPage(() => import('#client/dashboards/charts/ChartBoard.tsx'), 'ChartBoard')
const DashboardChartChooser = lazyPage(
  () => import('#client/dashboards/charts/DashboardChartChooser.tsx'),
  'DashboardChartChooser',
)
/**
 * Loaded only once somebody opens the operations below the dashboard.
 */
const DashboardOperationsCenter = lazyPage(
  () => import('#client/dashboards/operations/DashboardOperationsCenter.tsx'),
  'DashboardOperationsCenter',
)

/** How the work stands, in the numbers that somebody has chosen. */
export default function Dashboards() {
  const shell = useShellContext()
  const access = useWorkspaceAccess()
  // The scope needs the workspace, the person and the role, so nothing below may mount before all
  // of them are known.
  if (!shell?.workspace || access.loading) return <PageLoader page />
  const { roleTier, isAdminLike, isOwner } = access
  // Names whose dashboard this is, for instance ["w1","u1","guest",false]. As the key it remounts
  // the dashboard when workspace, person or role changes, which drops state such as isArranging;
  // as part of preference names it keeps the list and the charts of each scope apart.
  const scope = JSON.stringify([shell.workspace.id, shell.user.id, roleTier, isAdminLike || isOwner])
  return <Dashboard key={scope} scope={scope} />
}

/**
 * Anything stored that is not text becomes "", which stands for all lists.
 */
const readText = (stored: unknown) => (typeof stored === 'string' ? stored : '')
/**
 * Only "full" gives charts; nothing stored, or any other value, gives the widgets.
 */
const readView = (stored: unknown) => (stored === 'full' ? 'full' : 'minimal')

function Dashboard({ scope }: { scope: string }) {
  const t = useText()
  const today = useToday()
  const isPhone = usePhoneLayout()
  const { formatDate } = useDates()
  const [chosen, changeProject] = usePreference(`ririda-dashboard-project:${scope}`, readText)
  // The stored choice goes through useOpenList first. Counting, rows and the list button all use
  // its result and not the stored id, so they agree on which list is shown.
  const project = useOpenList(chosen)
  // Phone and desktop layouts each remember a view, so a window that crosses from one layout to
  // the other may change from widgets to charts.
  const [view, changeView] = usePreference(`ririda-dashboard-view-mode-v1:${isPhone ? 'mobile' : 'desktop'}`, readView)
  const [layout, changeLayout] = usePreference(WIDGET_LAYOUT, readLayout)
  const [isArranging, setIsArranging] = useState(false)
  // Numbers come in two steps: the work is counted for the list, then useFigureRows makes figures
  // of it. An error can stand beside numbers from before, and then the notice calls them old
  // instead of naming the error.
  const { counted, error, reload } = useWorkFigures(project)
  const figures = useFigureRows(counted, project)

  // Undo restores the whole layout as it stood when the replacement was made, whatever has been
  // changed since.
  function replaceLayout(next: DashboardWidgetInstance[], title: string) {
    changeLayout(() => next)
    toast({ title, action: <ToastAction onClick={() => changeLayout(() => layout)}>{t('Undo')}</ToastAction> })
  }

  const isFull = view === 'full'
  const viewText = t('View: {0}', isFull ? t('Charts') : t('Widgets'))
  // Arranging wins over the view: the board stays even if the view turns to charts in the
  // meantime, as a change between phone and desktop layout can do. The board accepts missing
  // figures and draws waiting widgets, while the charts mount only when figures exist, with
  // waiting rows until then unless there is an error.
  return (
    <AppPage className="dash">
      {isArranging ? (
        <AppPageHeader
          eyebrow={t('Dashboards')}
          title={t('Edit dashboard')}
          actions={
            <>
              <Button
                variant="ghost"
                onClick={() => replaceLayout(defaultLayout(), t('Your dashboard is as it was at first'))}
              >
                {t('Reset')}
              </Button>
              <Button variant="ghost" onClick={() => replaceLayout([], t('Your dashboard is empty'))}>
                {t('Clear')}
              </Button>
              <Button onClick={() => setIsArranging(false)}>{t('Done')}</Button>
            </>
          }
        />
      ) : (
        <AppPageHeader
          eyebrow={formatDate(today, { weekday: 'long', day: 'numeric', month: 'long' })}
          title={t('Dashboards')}
          actions={
            <>
              <ListChoice value={project} onChange={list => changeProject(() => list)} />
              <Chip aria-label={viewText} onClick={() => changeView(() => (isFull ? 'minimal' : 'full'))}>
                {isFull ? <RiridaBarChart size={14} aria-hidden /> : <RiridaDashboard size={14} aria-hidden />}
                <span>{viewText}</span>
              </Chip>
              {isFull ? (
                <NewChart scope={scope} figures={figures} />
              ) : isPhone ? (
                <RiridaIconButton label={t('Edit dashboard')} onClick={() => setIsArranging(true)}>
                  <RiridaPencil size={20} />
                </RiridaIconButton>
              ) : (
                <Button variant="outline" onClick={() => setIsArranging(true)}>
                  <RiridaPencil size={16} />
                  {t('Edit dashboard')}
                </Button>
              )}
            </>
          }
        />
      )}
      {!isArranging && <DashboardTabs current="Dashboards" />}
      {!!error && (
        <Notice
          tone="danger"
          action={
            <Button variant="link" onClick={reload}>
              {t('Try again')}
            </Button>
          }
        >
          {counted ? t('These numbers may be old.') : localizeUiError(error)}
        </Notice>
      )}
      {isFull && !isArranging ? (
        figures ? (
          <FiguresContext value={figures}>
            <Charts scope={scope} />
          </FiguresContext>
        ) : (
          !error && <WaitingRows className="h-row" count={5} />
        )
      ) : (
        <WidgetBoard
          figures={figures}
          layout={layout}
          changeLayout={changeLayout}
          isArranging={isArranging}
          onArrange={() => setIsArranging(true)}
        />
      )}
      {!isArranging && <Operations />}
    </AppPage>
  )
}

/** What surrounds the figures is there for whoever asks for it. */
function Operations() {
  const t = useText()
  const isGuest = useWorkspaceAccess().roleTier === 'guest'
  const [isOpen, setIsOpen] = useState(false)
  // Guests get nothing here. The check follows the hooks, which have to run in the same order on
  // each render.
  if (isGuest) return
  // Until the button is pressed only the button is drawn, so the operations centre is neither
  // loaded nor mounted.
  if (!isOpen)
    return (
      <Button variant="ghost" className="-ms-md self-start" onClick={() => setIsOpen(true)}>
        <RiridaMail size={16} />
        {t('Dashboard operations')}
      </Button>
    )
  return (
    <LateContent name="operations" waiting={<WaitingRows className="h-row" count={5} />}>
      <DashboardOperationsCenter />
    </LateContent>
  )
}

/**
 * Charts and NewChart both read the selection through this hook. They have to be given the same
 * scope, or a new chart would be stored under a name that the board does not read.
 */
const useCharts = (scope: string) => usePreference(`ririda-dashboard-selected-analytics-v3:${scope}`, readCharts)

function Charts({ scope }: { scope: string }) {
  const [charts, changeCharts] = useCharts(scope)
  // Removing goes by the id derived from a chart and takes out every entry that has it.
  return (
    <ChartBoard charts={charts} onRemove={id => changeCharts(now => now.filter(chart => idOfChart(chart) !== id))} />
  )
}

/**
 * The button works before the figures are there: isOpen is remembered, and the chooser appears as
 * soon as they arrive.
 */
function NewChart({ scope, figures }: { scope: string; figures: Figures | null }) {
  const t = useText()
  const isPhone = usePhoneLayout()
  const [charts, changeCharts] = useCharts(scope)
  const [isOpen, setIsOpen] = useState(false)
  // Builds on the selection of that moment, so that several charts added in a row are all kept,
  // the newest at the end.
  const add = (chart: ChosenChart) => changeCharts(now => [...now, chart])
  return (
    <>
      {isPhone ? (
        <RiridaIconButton label={t('Create chart')} onClick={() => setIsOpen(true)}>
          <RiridaPlus size={20} />
        </RiridaIconButton>
      ) : (
        <Button variant="outline" onClick={() => setIsOpen(true)}>
          <RiridaPlus size={16} />
          {t('Create chart')}
        </Button>
      )}
      {isOpen && figures && (
        <DashboardChartChooser
          figures={figures}
          selected={charts.map(idOfChart)}
          onAdd={add}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  )
}
