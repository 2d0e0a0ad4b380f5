import type { Records } from '#common/core/records.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

/** The five that are always there, the most important first. */
const builtIn = {
  urgent: { color: '#ef4444', labels: ['Urgent', 'فوری', 'Acil'] },
  high: { color: '#f59e0b', labels: ['High', 'بالا', 'Yüksek'] },
  medium: { color: '#a855f7', labels: ['Medium', 'متوسط', 'Orta'] },
  normal: { color: '#4f7dff', labels: ['Normal', 'عادی', 'Normal'] },
  low: { color: '#64748b', labels: ['Low', 'کم', 'Düşük'] },
} as const satisfies Record<string, { color: string; labels: Labels }>

type Labels = readonly [english: string, persian: string, turkish: string]
export type PriorityLevel = keyof typeof builtIn

export interface TaskPriority {
  /** What tasks store. */
  value: string
  color: string
  /** Empty where a built-in one keeps its own name. */
  name: string
  /** The built-in one that it is as important as. */
  level: PriorityLevel
  /** Those that were deleted, and whose tasks it has got. */
  replaces?: readonly string[]
}

export const normalizePriorityValue = (value: unknown) => (typeof value === 'string' ? value.trim().toLowerCase() : '')

export const isBuiltInPriority = (value: string): value is PriorityLevel => Object.hasOwn(builtIn, value)

const levels = Object.keys(builtIn) as PriorityLevel[]

/** What a workspace starts with. */
export const DEFAULT_TASK_PRIORITY_FLAGS: readonly Readonly<TaskPriority>[] = levels.map(level => ({
  value: level,
  color: builtIn[level].color,
  name: '',
  level,
}))

/** The key of a task's priority, under whichever name the task has it. */
export function taskPriorityLevel(task: object) {
  const { priority_level, priority, importance, urgency } = task as Record<string, unknown>
  return normalizePriorityValue(priority_level || priority || importance || urgency || 'normal')
}

/** The first priority of a list ranks highest. 0 is for what the list does not have. */
export function priorityRank(value: unknown, priorities: readonly TaskPriority[] = DEFAULT_TASK_PRIORITY_FLAGS) {
  const at = priorities.findIndex(priority => priority.value === normalizePriorityValue(value))
  return at < 0 ? 0 : priorities.length - at
}

/** How important a task is beside those of other places, from 0 to 1: each goes by the priorities of its own. */
export const relativeRank = (value: unknown, priorities?: readonly TaskPriority[]) =>
  priorityRank(value, priorities) / (priorities ?? DEFAULT_TASK_PRIORITY_FLAGS).length

/** Two lists with the same signature are the same to people. */
export const priorityFlagsSignature = (priorities: readonly TaskPriority[]) =>
  JSON.stringify(priorities.map(({ value, name, color, level }) => [value, name.trim(), color.toLowerCase(), level]))

/** How a priority is shown. */
export function describeTaskPriority(
  value: unknown,
  language: Language = 'en',
  priorities: readonly TaskPriority[] = DEFAULT_TASK_PRIORITY_FLAGS,
) {
  const key = normalizePriorityValue(value)
  const all = [...priorities, ...DEFAULT_TASK_PRIORITY_FLAGS]
  const priority = all.find(priority => priority.value === key)
  const labels: Labels = isBuiltInPriority(key)
    ? builtIn[key].labels
    : key
      ? ['Custom priority', 'اولویت سفارشی', 'Özel öncelik']
      : ['No priority', 'بدون اولویت', 'Öncelik yok']
  return {
    value: key,
    color: priority?.color ?? 'var(--color-text-muted)',
    level: priority?.level ?? 'normal',
    label: priority?.name || pickLanguageText(language, ...labels),
  }
}

/** The priority lists of a workspace, and which lists and spaces have one of their own. */
export interface TaskPriorityCatalog {
  /** For personal lists. */
  personal?: TaskPriority[]
  workspace?: TaskPriority[]
  /** Which of the `scopes` a list goes by, and which a space. */
  lists?: Record<string, string>
  spaces?: Record<string, string>
  scopes?: Record<string, TaskPriority[]>
}

interface Place {
  list_id?: string | null
  space_id?: string | null
  personal_list?: boolean | string | null
}

/** Among which priorities a task, or whatever is in its place, chooses. */
export function prioritiesForTask(
  catalog: TaskPriorityCatalog | null | undefined,
  { list_id, space_id, personal_list }: Place,
): readonly TaskPriority[] {
  const { personal, workspace, lists = {}, spaces = {}, scopes = {} } = catalog ?? {}
  const ofWorkspace = workspace ?? DEFAULT_TASK_PRIORITY_FLAGS
  if (String(personal_list).toLowerCase() === 'true') return personal ?? ofWorkspace
  const scope = own(lists, list_id) ?? own(spaces, space_id)
  return own(scopes, scope) ?? ofWorkspace
}

/** What the places of a workspace have said about their priorities. */
export function toPriorityCatalog(workflows: readonly Records['PriorityWorkflow'][]): TaskPriorityCatalog {
  const scopesOf = (type: string) =>
    Object.fromEntries(
      workflows.filter(({ scope_type }) => scope_type === type).map(({ scope_id }) => [scope_id, scope_id]),
    )
  return {
    personal: workflows.find(({ scope_type }) => scope_type === 'personal')?.priorities,
    workspace: workflows.find(({ scope_type }) => scope_type === 'workspace')?.priorities,
    lists: scopesOf('list'),
    spaces: scopesOf('space'),
    scopes: Object.fromEntries(workflows.map(({ scope_id, priorities }) => [scope_id, priorities])),
  }
}

/**
 * All priorities of a workspace in one list, for what counts or ranks tasks of many places together. What people have added has a value of
 * its own, wherever that is.
 */
export const allPriorities = ({
  workspace = [...DEFAULT_TASK_PRIORITY_FLAGS],
  scopes = {},
}: TaskPriorityCatalog): readonly TaskPriority[] => [
  ...workspace,
  ...Object.values(scopes)
    .flat()
    .filter(({ value }) => !isBuiltInPriority(value)),
]

/**
 * What a priority becomes where a task comes to lie. If it was deleted there, it is the one that has taken its place. What people have
 * added elsewhere may be missing there: then it is the built-in one that is as important, as far as it is `known`.
 */
export function fitPriority(
  value: string | null | undefined,
  there: readonly TaskPriority[],
  known: readonly TaskPriority[],
) {
  const isThis = (priority: TaskPriority) => priority.value === value
  if (!value || there.some(isThis)) return value
  const successor = there.find(({ replaces }) => replaces?.includes(value))
  if (successor || isBuiltInPriority(value)) return successor?.value ?? value
  return known.find(isThis)?.level
}

/** Everything that a priority may be known by, also where somebody still means one whose place it has taken. */
export function priorityKeysOf(value: unknown, priorities: readonly TaskPriority[] = []) {
  const key = normalizePriorityValue(value)
  return [key, ...(priorities.find(priority => priority.value === key)?.replaces ?? [])]
}

/** What people have called them, by everything that they may be known by. */
export const priorityNames = (priorities: readonly TaskPriority[]): Record<string, string> =>
  Object.fromEntries([
    ...priorities.flatMap(({ name, replaces = [] }) => replaces.map(key => [key, name])),
    ...priorities.map(({ value, name }) => [value, name]),
  ])

/** The values of all priorities that are as important as one of these. */
export const prioritiesOfLevel = (priorities: readonly TaskPriority[], ...wanted: PriorityLevel[]) => [
  ...new Set([...wanted, ...priorities.flatMap(({ value, level }) => (wanted.includes(level) ? value : []))]),
]

const own = <Value>(from: Record<string, Value>, key?: string | null) =>
  key && Object.hasOwn(from, key) ? from[key] : undefined

const templates: [id: string, name: Labels, priorities: Labels[]][] = [
  ['standard', ['Standard priorities', 'اولویت‌های استاندارد', 'Standart öncelikler'], []],
  [
    'development',
    ['Product development', 'توسعهٔ محصول', 'Ürün geliştirme'],
    [
      ['Blocker', 'مسدودکننده', 'Engelleyici'],
      ['High impact', 'اثر زیاد', 'Yüksek etki'],
      ['Medium impact', 'اثر متوسط', 'Orta etki'],
      ['Planned', 'برنامه‌ریزی‌شده', 'Planlandı'],
      ['Backlog', 'بکلاگ', 'İş listesi'],
    ],
  ],
  [
    'support',
    ['Customer support', 'پشتیبانی مشتری', 'Müşteri desteği'],
    [
      ['Critical', 'بحرانی', 'Kritik'],
      ['Major', 'مهم', 'Önemli'],
      ['Moderate', 'متوسط', 'Orta'],
      ['Minor', 'جزئی', 'Küçük'],
      ['Trivial', 'ناچیز', 'Önemsiz'],
    ],
  ],
  [
    'content',
    ['Content planning', 'برنامه‌ریزی محتوا', 'İçerik planlama'],
    [
      ['Publish now', 'انتشار فوری', 'Hemen yayımla'],
      ['Time sensitive', 'وابسته به زمان', 'Zamana duyarlı'],
      ['Scheduled', 'زمان‌بندی‌شده', 'Zamanlandı'],
      ['Routine', 'روزمره', 'Rutin'],
      ['Ideas', 'ایده‌ها', 'Fikirler'],
    ],
  ],
]

export interface TaskPriorityTemplate {
  id: string
  name: string
  is_builtin: boolean
  priorities: TaskPriority[]
}

/** Names for the five that fit some kinds of work. */
export const getBuiltInTaskPriorityTemplates = (language: Language = 'en'): TaskPriorityTemplate[] =>
  templates.map(([id, name, names]) => ({
    id: `priority-template-${id}`,
    name: pickLanguageText(language, ...name),
    is_builtin: true,
    priorities: DEFAULT_TASK_PRIORITY_FLAGS.map((priority, at) => ({
      ...priority,
      name: names[at] ? pickLanguageText(language, ...names[at]) : '',
    })),
  }))

export const isBuiltInTaskPriorityTemplateId = (id: string) =>
  templates.some(([name]) => id === `priority-template-${name}`)
