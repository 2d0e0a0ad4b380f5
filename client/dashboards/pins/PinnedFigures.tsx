import '#client/dashboards/work/dashboard.css'
import type { ReactNode } from 'react'
import { useText } from '#client/dashboards/pins/copy.ts'
import { FiguresContext } from '#client/dashboards/work/FiguresContext.ts'
import { useFigureRows } from '#client/dashboards/work/useFigureRows.ts'
import { useOpenList } from '#client/dashboards/work/useOpenList.ts'
import { useWorkFigures } from '#client/dashboards/work/useWorkFigures.ts'
import { UnreadWidget, WaitingWidget } from '#client/ui/widgets/WidgetContent.tsx'

interface PinnedFiguresProps {
  /** A list, or "" for all work. */
  project: string
  children: ReactNode
}

/** Counts the work for charts that stand outside of a dashboard. All that are about the same work share the numbers. */
export function PinnedFigures({ project, children }: PinnedFiguresProps) {
  const { counted, error, reload } = useWorkFigures(project)
  const figures = useFigureRows(counted, project)
  const t = useText()
  const isClosed = !useOpenList(project) && !!project
  if (isClosed) return <p className="widget-note">{t('The list of this chart is gone, or closed to you.')}</p>
  if (!figures) return error ? <UnreadWidget error={error} reload={reload} /> : <WaitingWidget />
  return <FiguresContext value={figures}>{children}</FiguresContext>
}
