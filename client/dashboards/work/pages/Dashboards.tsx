import '#client/dashboards/work/dashboard.css'
import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { usePreference } from '#client/core/device/usePreference.ts'
import { useToday } from '#client/core/text/clock.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { FiguresContext } from '#client/dashboards/work/FiguresContext.ts'
import { ListChoice } from '#client/dashboards/work/ListChoice.tsx'
import { useFigureRows } from '#client/dashboards/work/useFigureRows.ts'
import { useWorkFigures } from '#client/dashboards/work/useWorkFigures.ts'
import { WidgetFrame } from '#client/dashboards/work/WidgetFrame.tsx'
import { widgetKinds } from '#client/dashboards/work/widgetKinds.tsx'
import {
  type DashboardWidgetInstance,
  defaultLayout,
  newWidget,
  readLayout,
  WIDGET_LAYOUT,
} from '#client/dashboards/work/widgetLayout.ts'
import { WidgetTray } from '#client/dashboards/work/WidgetTray.tsx'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

/** How the work stands, in the numbers that somebody has chosen. */
export default function Dashboards() {
  const shell = useShellContext()
  const access = useWorkspaceAccess()
  if (!shell?.workspace || access.loading) return <ContentSkeleton />
  const { roleTier, isAdminLike, isOwner } = access
  const scope = JSON.stringify([shell.workspace.id, shell.user.id, roleTier, isAdminLike || isOwner])
  return <Dashboard key={scope} scope={scope} />
}

const readText = (stored: unknown) => (typeof stored === 'string' ? stored : '')

function Dashboard({ scope }: { scope: string }) {
  const t = useText()
  const today = useToday()
  const isPhone = usePhoneLayout()
  const { formatDate } = useDates()
  const [layout, changeLayout] = usePreference(WIDGET_LAYOUT, readLayout)
  const [project, changeProject] = usePreference(`ririda-dashboard-project:${scope}`, readText)
  const [isArranging, setIsArranging] = useState(false)
  const { counted, error, reload } = useWorkFigures(project)
  const figures = useFigureRows(counted, project)
  const isWide = figures?.isWide ?? true

  function replaceLayout(next: DashboardWidgetInstance[], title: string) {
    changeLayout(() => next)
    toast({ title, action: <ToastAction onClick={() => changeLayout(() => layout)}>{t('Undo')}</ToastAction> })
  }

  const shown = layout.flatMap(widget => {
    const kind = widgetKinds.find(({ id }) => id === widget.type)
    return kind ? { widget, kind } : []
  })
  return (
    <AppPage className="dash" data-arranging={isArranging}>
      <AppPageHeader
        eyebrow={isArranging ? t('Dashboards') : formatDate(today, { weekday: 'long', day: 'numeric', month: 'long' })}
        title={isArranging ? t('Edit dashboard') : t('Dashboards')}
        actions={
          isArranging ? (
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
          ) : (
            <>
              <ListChoice value={project} onChange={list => changeProject(() => list)} />
              {isPhone ? (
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
          )
        }
      />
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
      <FiguresContext value={figures}>
        <div className="dash-widgets">
          {shown.map(({ widget, kind }) => (
            <WidgetFrame
              key={widget.instanceId}
              widget={widget}
              kind={kind}
              figures={figures}
              arrange={
                isArranging
                  ? {
                      resize: size =>
                        changeLayout(now =>
                          now.map(each => (each.instanceId === widget.instanceId ? { ...each, size } : each)),
                        ),
                      remove: () =>
                        changeLayout(now => now.filter(({ instanceId }) => instanceId !== widget.instanceId)),
                    }
                  : undefined
              }
            />
          ))}
        </div>
      </FiguresContext>
      {!shown.length && (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('Your dashboard is empty')}
          description={t('Choose the numbers that you want to see every day.')}
          action={!isArranging && <Button onClick={() => setIsArranging(true)}>{t('Add a widget')}</Button>}
        />
      )}
      {isArranging && (
        <WidgetTray isWide={isWide} add={(type, size) => changeLayout(now => [...now, newWidget(type, size)])} />
      )}
    </AppPage>
  )
}
