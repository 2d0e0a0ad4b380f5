import { addDays } from '#common/core/days.ts'
import type { Condition } from '#common/core/search.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { DOCUMENT_PRIORITIES, DOCUMENT_STATUSES } from '#common/documents/details.ts'
import { driveProviderName } from '#common/documents/drives.ts'

/** What a listing is narrowed to. An empty text narrows nothing. */
export interface DocumentFilterState {
  tag: string
  priority: string
  kind: string
  provider: string
  due: string
}

export const EMPTY_DOCUMENT_FILTERS: Readonly<DocumentFilterState> = {
  tag: '',
  priority: '',
  kind: '',
  provider: '',
  due: '',
}

export const countFilters = (filters: DocumentFilterState) => Object.values(filters).filter(Boolean).length

type Words = readonly [en: string, fa: string, tr: string]
export const DOCUMENT_KINDS: Record<string, Words> = {
  FILE: ['File', 'فایل', 'Dosya'],
  FOLDER: ['Folder', 'پوشه', 'Klasör'],
  LIBRARY: ['Library', 'کتابخانه', 'Kitaplık'],
}
export const DUE_DATES: Record<string, Words> = {
  overdue: ['Overdue', 'موعد گذشته', 'Gecikmiş'],
  dated: ['Has a due date', 'دارای موعد', 'Son tarihi var'],
  undated: ['No due date', 'بدون موعد', 'Son tarihi yok'],
}
const keys: Record<string, Words> = {
  tag: ['Tag', 'برچسب', 'Etiket'],
  status: ['Status', 'وضعیت', 'Durum'],
  priority: ['Priority', 'اولویت', 'Öncelik'],
  kind: ['Type', 'نوع', 'Tür'],
  provider: ['Source', 'منبع', 'Kaynak'],
  due: ['Due date', 'موعد', 'Son tarih'],
}

const choiceLabel = (
  choices: readonly { value: string; label: string; labelFa: string; labelTr: string }[],
  value: string,
  language: Language,
) => {
  const choice = choices.find(each => each.value === value)
  return choice ? pickLanguageText(language, choice.label, choice.labelFa, choice.labelTr) : value
}
const wordsFor = (table: Record<string, Words>, key: string, language: Language) =>
  Object.hasOwn(table, key) ? pickLanguageText(language, ...table[key]!) : key

export const documentStatusLabel = (value: string, language: Language) =>
  choiceLabel(DOCUMENT_STATUSES, value, language)
export const documentPriorityLabel = (value: string, language: Language) =>
  choiceLabel(DOCUMENT_PRIORITIES, value, language)

/** "Priority: High". */
export function documentFilterLabel(key: string, value: string, language: Language) {
  const labelOf: Record<string, (value: string) => string> = {
    status: each => documentStatusLabel(each, language),
    priority: each => documentPriorityLabel(each, language),
    provider: each => driveProviderName(each, language),
    kind: each => wordsFor(DOCUMENT_KINDS, each, language),
    due: each => wordsFor(DUE_DATES, each, language),
  }
  return `${wordsFor(keys, key, language)}: ${labelOf[key]?.(value) ?? value}`
}

/** What the records have to hold. `today` is the person's day. */
export function filterConditions(
  { tag, priority, provider, due }: DocumentFilterState,
  today: string,
): Condition<'tags' | 'priority' | 'due_date' | 'provider'>[] {
  const yesterday = addDays(today, -1)
  return [
    ...(tag ? [{ field: 'tags' as const, texts: [tag] }] : []),
    ...(priority ? [{ field: 'priority' as const, texts: priority === 'none' ? ['none', ''] : [priority] }] : []),
    ...(provider ? [{ field: 'provider' as const, texts: [provider] }] : []),
    ...(due === 'overdue' ? [{ field: 'due_date' as const, texts: ['', yesterday], isRange: true }] : []),
    ...(due === 'dated' ? [{ field: 'due_date' as const, texts: ['', ''], isRange: true }] : []),
    ...(due === 'undated' ? [{ field: 'due_date' as const, texts: [''] }] : []),
  ]
}
