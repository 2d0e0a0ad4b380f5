import type { RecordOf } from '#common/core/records.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

type TaskType = Pick<RecordOf<'TaskType'>, 'value' | 'name' | 'icon'>

/** Those that a new workspace has. The first is what most tasks are, and what one without a type is. */
export const DEFAULT_TASK_TYPES = [
  { value: 'task', name: 'Task', icon: 'CheckSquare', is_default: true, category: 'Core' },
  { value: 'milestone', name: 'Milestone', icon: 'Target', is_default: true, category: 'Core' },
  { value: 'account', name: 'Account', icon: 'BriefcaseBusiness', is_default: false, category: 'General' },
  { value: 'asset', name: 'Asset', icon: 'FolderKanban', is_default: false, category: 'General' },
  { value: 'document', name: 'Document', icon: 'Files', is_default: false, category: 'General' },
  { value: 'form_response', name: 'Form Response', icon: 'ListChecks', is_default: false, category: 'General' },
  { value: 'meeting_note', name: 'Meeting Note', icon: 'CalendarDays', is_default: false, category: 'General' },
] as const

/** Names that are shown in everybody's own language, as long as nobody has changed them. */
const translations: Record<string, readonly [persian: string, turkish: string]> = {
  task: ['تسک', 'Görev'],
  milestone: ['مایلستون', 'Kilometre taşı'],
  account: ['حساب', 'Hesap'],
  asset: ['دارایی', 'Varlık'],
  document: ['سند', 'Belge'],
  'form response': ['پاسخ فرم', 'Form yanıtı'],
  'meeting note': ['یادداشت جلسه', 'Toplantı notu'],
  bug: ['باگ', 'Hata'],
  campaign: ['کمپین', 'Kampanya'],
  content: ['محتوا', 'İçerik'],
  deal: ['معامله', 'Anlaşma'],
  goal: ['هدف', 'Hedef'],
  initiative: ['ابتکار', 'Girişim'],
  'key result': ['نتیجهٔ کلیدی', 'Anahtar sonuç'],
  lead: ['سرنخ', 'Potansiyel müşteri'],
  objective: ['هدف کلان', 'Amaç'],
  person: ['شخص', 'Kişi'],
  project: ['پروژه', 'Proje'],
  request: ['درخواست', 'Talep'],
  resource: ['منبع', 'Kaynak'],
  'user story': ['داستان کاربر', 'Kullanıcı hikâyesi'],
}

const typeKey = (type: string | null | undefined) => (type?.trim() || 'task').replaceAll(/[\s_-]+/g, ' ').toLowerCase()

/** Whether two texts mean the same type: "user-story" and "User Story" do. */
export const sameTaskType = (one: string | null | undefined, other: string | null | undefined) =>
  typeKey(one) === typeKey(other)

/** Calls each type as it was called first, for what counts the tasks of one: most say none, and others write theirs in their own way. */
export function createTypeNamer() {
  const known = new Map<string, string>()
  return (type: string | null | undefined) => {
    const key = typeKey(type)
    const name = known.get(key) ?? (type?.trim() || DEFAULT_TASK_TYPES[0].value)
    known.set(key, name)
    return name
  }
}

/** The type that a task means: by its value, or by its name if the task comes from elsewhere. */
export const findTaskType = <Type extends TaskType>(types: readonly Type[], type: string | null | undefined) =>
  types.find(({ value }) => sameTaskType(value, type)) ?? types.find(({ name }) => sameTaskType(name, type))

/** What a type is called. One that is gone is called as the tasks say that still have it. */
export function taskTypeLabel(type: string | null | undefined, language: Language, types: readonly TaskType[]) {
  const name = findTaskType(types, type)?.name ?? (type?.trim() || DEFAULT_TASK_TYPES[0].name)
  const key = typeKey(name)
  if (!Object.hasOwn(translations, key)) return name
  const english = DEFAULT_TASK_TYPES.find(({ value }) => value === name)?.name ?? name
  return pickLanguageText(language, english, ...translations[key]!)
}
