import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { CustomFieldRecord } from '#common/fields/records.ts'
import {
  normalizeSortDirection,
  normalizeSortField,
  normalizeStatusFilters,
  type SortDirection,
  type TaskSortField,
} from '#common/tasks/taskListSorting.ts'

/** Something that lists can show of their tasks: a column. */
export interface TaskViewField {
  id: string
  en: string
  fa: string
  tr: string
  /** How wide it is beside the others. */
  weight?: number
  /** Of a custom field. */
  fieldType?: string
  key?: string | null
  config?: CustomFieldRecord['config']
  /** It can not be hidden. */
  required?: boolean
}

/** What every list knows. A list's custom fields come after these, each as "custom:" with its id. */
export const TASK_VIEW_FIELDS: readonly TaskViewField[] = [
  { id: 'name', en: 'Task name', fa: 'نام تسک', tr: 'Görev adı', weight: 4, required: true },
  { id: 'updated', en: 'Last activity', fa: 'آخرین فعالیت', tr: 'Son etkinlik', weight: 1.5 },
  { id: 'assignee', en: 'People assigned', fa: 'افراد مسئول', tr: 'Atanan kişiler', weight: 1.25 },
  { id: 'due', en: 'Deadline', fa: 'مهلت', tr: 'Son tarih', weight: 1.4 },
  { id: 'priority', en: 'Priority', fa: 'اولویت', tr: 'Öncelik', weight: 1.2 },
  { id: 'status', en: 'Progress status', fa: 'وضعیت پیشرفت', tr: 'İlerleme durumu', weight: 1.4 },
  { id: 'comments', en: 'Recent comment', fa: 'نظر اخیر', tr: 'Son yorum', weight: 1.5 },
  { id: 'files', en: 'Attachments', fa: 'پیوست‌ها', tr: 'Ekler', weight: 0.85 },
  { id: 'created', en: 'Created on', fa: 'ایجادشده در', tr: 'Oluşturulma tarihi', weight: 1.4 },
  { id: 'task_number', en: 'Task reference', fa: 'شناسهٔ تسک', tr: 'Görev referansı', weight: 1 },
  { id: 'type', en: 'Task kind', fa: 'نوع تسک', tr: 'Görev türü', weight: 1 },
  { id: 'tags', en: 'Labels', fa: 'برچسب‌ها', tr: 'Etiketler', weight: 1.5 },
]
export const DEFAULT_VISIBLE_TASK_FIELDS = TASK_VIEW_FIELDS.slice(0, 8).map(({ id }) => id)

/** What people choose to see on the cards of a phone. The others always stand there, or never. */
export const isCardField = (id: string) =>
  id.startsWith('custom:') || ['due', 'files', 'created', 'task_number', 'type', 'tags'].includes(id)

export const taskViewFieldLabel = (field: TaskViewField, language: Language) =>
  pickLanguageText(language, field.en, field.fa, field.tr)

const MOST_FIELDS = 60
const MOST_SCOPES = 250
const LONGEST_SCOPE = 180
const LONGEST_ID = 120
const MOST_VIEWS = 100
const MOST_ORDERED = 150

const isField = (id: unknown): id is string =>
  typeof id === 'string' && (/^custom:[\w-]{1,120}$/.test(id) || TASK_VIEW_FIELDS.some(field => field.id === id))

/** Columns in the order that somebody has given them. The name always leads. */
export function normalizeVisibleTaskFields(fields: unknown) {
  const known = Array.isArray(fields) ? [...new Set(fields.filter(isField))] : DEFAULT_VISIBLE_TASK_FIELDS
  return ['name', ...known.slice(0, MOST_FIELDS).filter(id => id !== 'name')]
}

/** Without the custom fields that the list no longer has. */
export const resolveVisibleTaskFields = (fields: unknown, catalogue: readonly TaskViewField[] = TASK_VIEW_FIELDS) =>
  normalizeVisibleTaskFields(fields).filter(id => !id.startsWith('custom:') || catalogue.some(field => field.id === id))

const isText = (value: unknown): value is string => typeof value === 'string' && !!value.trim()

/** The keys of things that somebody has put in an order. */
const normalizeStoredOrder = (keys: unknown) =>
  Array.isArray(keys)
    ? [...new Set(keys.filter(isText).filter(key => key.length <= LONGEST_ID))].slice(0, MOST_ORDERED)
    : []

/** Those that somebody has put in an order, and then the others as they come. */
export function sortByStoredOrder<Item>(
  items: readonly Item[],
  order: readonly string[],
  keyOf: (item: Item) => string,
) {
  const rankOf = (item: Item) => {
    const at = order.indexOf(keyOf(item))
    return at < 0 ? order.length : at
  }
  return items.toSorted((a, b) => rankOf(a) - rankOf(b))
}

/** How the tasks of a list can stand. */
export const TASK_VIEW_TYPES = ['list', 'board', 'calendar', 'gantt', 'table'] as const
type TaskViewType = (typeof TASK_VIEW_TYPES)[number]

/** How somebody looks at tasks in one place. */
export interface TaskViewPreferences {
  viewType: TaskViewType
  visibleFields: string[]
  /** Long names and texts take as many lines as they need. */
  wrapText: boolean
  groupBy: 'status' | 'none'
  sortField: TaskSortField
  sortDirection: SortDirection
  /** The keys of the statuses as this person orders them. Others come after them, as the list has them. */
  statusOrder: string[]
  /** The keys of the statuses that show. None means all. */
  statusFilters: string[]
  showSubtasks: boolean
  /** Among those of the lists, where both stand side by side. */
  showPersonalTasks: boolean
  /** What the columns are called. */
  showColumns: boolean
  /** Below each task, where it lies and in which task. */
  showTaskLocations: boolean
  showParentNames: boolean
  /** The sections that are folded, by the keys of their statuses. */
  collapsedGroups: string[]
  /** Changes are stored at once, and not only when the person says so. */
  autoSave: boolean
  /** The saved arrangement with which this person opens the place, or an empty text. */
  defaultViewId: string
  /** Those that the person keeps at the top, and those that they like. */
  pinnedViewIds: string[]
  favoriteViewIds: string[]
  /** When they were last changed, in milliseconds since 1970. */
  updatedAt: number
}

type Fields = Record<string, unknown>
const toFields = (value: unknown): Fields =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as Fields) : {}
const textOf = (value: unknown) => (typeof value === 'string' ? value.trim().toLowerCase() : value)

const idsOf = (value: unknown) =>
  Array.isArray(value)
    ? [...new Set(value.filter((id): id is string => typeof id === 'string'))].slice(0, MOST_VIEWS)
    : []

const changedAt = ({ updatedAt }: Fields) =>
  typeof updatedAt === 'number' && Number.isFinite(updatedAt) ? Math.max(0, updatedAt) : 0

/** What is stored, as far as it makes sense. What only other versions know of is kept for them. */
export function normalizeViewPreferences(stored: unknown): TaskViewPreferences {
  const given = toFields(stored)
  return {
    ...given,
    viewType: TASK_VIEW_TYPES.find(type => type === textOf(given.viewType)) ?? 'list',
    visibleFields: normalizeVisibleTaskFields(given.visibleFields),
    wrapText: given.wrapText === true,
    groupBy: textOf(given.groupBy) === 'none' ? 'none' : 'status',
    sortField: normalizeSortField(textOf(given.sortField)),
    sortDirection: normalizeSortDirection(textOf(given.sortDirection)),
    statusOrder: normalizeStoredOrder(given.statusOrder),
    statusFilters: normalizeStatusFilters(given.statusFilters ?? []),
    showSubtasks: given.showSubtasks !== false,
    showPersonalTasks: given.showPersonalTasks !== false,
    showColumns: given.showColumns !== false,
    showTaskLocations: given.showTaskLocations === true,
    showParentNames: given.showParentNames === true,
    collapsedGroups: normalizeStatusFilters(given.collapsedGroups ?? []),
    autoSave: given.autoSave !== false,
    defaultViewId: typeof given.defaultViewId === 'string' ? given.defaultViewId.slice(0, LONGEST_ID) : '',
    pinnedViewIds: idsOf(given.pinnedViewIds),
    favoriteViewIds: idsOf(given.favoriteViewIds),
    updatedAt: changedAt(given),
  }
}

/** For each place where somebody has changed the view, how it is there. */
export type ViewPreferenceMap = Record<string, Fields>

/**
 * Two devices, or a device and the server, may know different places: of each place the newer view counts, and the first one
 * of two that are equally old. The places that were changed last are kept.
 */
export function mergeViewPreferences(preferred: unknown, other: unknown): ViewPreferenceMap {
  const merged = new Map<string, Fields>()
  for (const [scope, stored] of [preferred, other].flatMap(map => Object.entries(toFields(map)))) {
    const preferences = toFields(stored)
    const known = merged.get(scope)
    const isSound = scope && scope.length <= LONGEST_SCOPE && preferences === stored
    if (isSound && (!known || changedAt(known) < changedAt(preferences))) merged.set(scope, preferences)
  }
  const newest = [...merged].toSorted(([, one], [, two]) => changedAt(two) - changedAt(one))
  return Object.fromEntries(newest.slice(0, MOST_SCOPES))
}
