import type { ComponentType } from 'react'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/board/copy.ts'
import { LAUNCHER_APPS } from '#client/ui/frame/launcherApps.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaInbox } from '#client/ui/icons/RiridaInbox.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { kindOfWidget, type SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { dashboardWidgetLink, homeWidgetApp, visibleDashboardWidgets } from '#common/dashboards/simpleHome.ts'

const files = import.meta.glob<{ default: ComponentType<WidgetProps> }>('../../**/*.widget.tsx')

/** What draws each kind, by the names of the files. */
const drawings = new Map(
  Object.entries(files).map(([file, load]) => [/\b(\w+)\.widget\.tsx$/.exec(file)![1]!, createLateModule(load)]),
)

/** Loads what draws the widget, or answers undefined if nobody does yet. */
export const findWidgetDrawing = (widget: SimpleWidgetItem) => drawings.get(kindOfWidget(widget))

type Access = Parameters<typeof visibleDashboardWidgets>[1]

/** Those of the widgets that somebody may have, as far as there is something that draws them. */
export const shownWidgets = (widgets: SimpleWidgetItem[], access: Access) =>
  visibleDashboardWidgets({ widgets }, access).filter(findWidgetDrawing)

/** Whose title differs from the name of their application. */
const titles = {
  clock: 'Clock',
  tasks: 'My Tasks',
  inbox: 'Inbox',
  waiting: 'Decisions',
  chat: 'Chat',
  reply: 'Replies',
  meet: 'Next meeting',
  upcoming: 'Upcoming meetings',
  calendar: 'Free time',
  chart: 'Chart',
  report: 'Report',
  savedWidget: 'Chart',
} as const

const ownIcons: Record<string, RiridaIcon> = {
  clock: RiridaClock,
  inbox: RiridaInbox,
  chart: RiridaBarChart,
  savedWidget: RiridaBarChart,
  report: RiridaList,
}
/** Where the applications are that are none of their own, and those to which their widget leads by itself. */
const ownPages: Record<string, string> = { tasks: 'MyTasks', inbox: 'Inbox', vault: '', platformAdmin: '' }

/** What the head of a widget says, and where it leads. */
export function useWidgetHeads() {
  const t = useText()
  const { language } = useLanguage()
  const shell = useShellContext()
  return (widget: SimpleWidgetItem, slide?: { id: string }) => {
    const kind = kindOfWidget(widget)
    const isPinned = kind !== widget.id
    const source = typeof widget.chart === 'object' ? widget.chart.source : undefined
    const app = isPinned ? (widget.savedWidget?.app ?? source ?? 'tasks') : homeWidgetApp(kind)
    const entry = LAUNCHER_APPS.find(({ id }) => id === app)
    const label = entry && pickLanguageText(language, entry.en, entry.fa, entry.tr)
    const own = kind in titles ? t(titles[kind as keyof typeof titles]) : (label ?? kind)
    const page = isPinned
      ? dashboardWidgetLink(widget, { workspace: shell?.workspace, slide })
      : (ownPages[app] ?? entry?.page)
    return {
      kind,
      title: widget.title || own,
      /** The application's name. */
      app: label ?? own,
      icon: ownIcons[isPinned ? kind : app] ?? entry?.icon ?? RiridaBarChart,
      address: page && hasPage(page) ? createPageUrl(page) : undefined,
    }
  }
}
