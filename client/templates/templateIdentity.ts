import type { Tone } from '#client/ui/theme/tones.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'

/** By the kind of work. Saved templates name it as their category, and built-in ones begin their ids with it. */
const categories: Record<string, readonly [icon: string, tone: Tone] | undefined> = {
  software: ['Code2', 'info'],
  projects: ['Target', 'primary'],
  marketing: ['Megaphone', 'automation'],
  sales: ['BriefcaseBusiness', 'success'],
  design: ['Palette', 'automation'],
  social: ['MessageSquareQuote', 'info'],
  hr: ['Users', 'primary'],
  content: ['PencilLine', 'warning'],
  startup: ['Rocket', 'primary'],
  general: ['CheckSquare2', 'primary'],
  development: ['Code2', 'info'],
  operations: ['Settings2', 'primary'],
  feedback: ['MessageSquareQuote', 'automation'],
  project_intake: ['ClipboardList', 'primary'],
  job_application: ['BriefcaseBusiness', 'success'],
  it_requests: ['Laptop', 'info'],
}

/** What is meant by one list or task. Where there is none, the icon of its work stands for it. */
const icons: Record<string, string | undefined> = {
  'list/software-1': 'Bug',
  'list/software-2': 'Package',
  'task/software-0': 'Flag',
  'task/software-1': 'ListFilter',
  'list/projects-1': 'Package',
  'list/projects-2': 'TriangleAlert',
  'task/projects-0': 'Target',
  'task/projects-1': 'CalendarCheck',
  'list/marketing-1': 'PencilLine',
  'list/marketing-2': 'Rocket',
  'task/marketing-0': 'Users',
  'task/marketing-1': 'Megaphone',
  'list/sales-1': 'Building2',
  'list/sales-2': 'FileText',
  'task/sales-0': 'CalendarClock',
  'task/sales-1': 'FileSearch',
  'list/design-1': 'Layers3',
  'list/design-2': 'FileCheck2',
  'task/design-0': 'Palette',
  'task/design-1': 'FileCheck2',
  'list/social': 'CalendarDays',
  'list/social-1': 'Send',
  'list/social-2': 'MessageSquareQuote',
  'task/social-0': 'CalendarDays',
  'task/social-1': 'MessageSquareQuote',
  'list/hr': 'UserPlus',
  'list/hr-1': 'ClipboardCheck',
  'list/hr-2': 'Users',
  'task/hr-0': 'ClipboardCheck',
  'task/hr-1': 'UserPlus',
  'list/content-1': 'PencilLine',
  'list/content-2': 'Send',
  'task/content-0': 'PencilLine',
  'task/content-1': 'CalendarRange',
  'list/startup': 'GanttChartSquare',
  'list/startup-1': 'Lightbulb',
  'list/startup-2': 'Settings2',
  'task/startup-0': 'Target',
  'task/startup-1': 'Lightbulb',
}

/** A template's name among those of all kinds: the ids of built-in ones repeat. */
export const templateKey = ({ kind, id }: Pick<TemplateItem, 'kind' | 'id'>) => `${kind}/${id}`

/** By which icon and colour people know a template again. */
export function templateIdentity(item: Pick<TemplateItem, 'kind' | 'id' | 'savedId' | 'category' | 'icon'>) {
  const work = item.savedId
    ? (categories[item.category ?? ''] ?? categories.general)
    : categories[item.id.split('-')[0]!]
  const [icon, tone] = work ?? (['LayoutTemplate', 'primary'] as const)
  return { icon: (item.savedId ? item.icon : icons[templateKey(item)]) || icon, tone }
}
