import { type Language, pickLanguageText } from '#common/core/text/language.ts'

type Labels = readonly [english: string, persian: string, turkish: string]

const types = {
  task: ['Task', 'تسک', 'Görev'],
  milestone: ['Milestone', 'مایلستون', 'Kilometre taşı'],
  account: ['Account', 'حساب', 'Hesap'],
  asset: ['Asset', 'دارایی', 'Varlık'],
  document: ['Document', 'سند', 'Belge'],
  form_response: ['Form Response', 'پاسخ فرم', 'Form yanıtı'],
  meeting_note: ['Meeting Note', 'یادداشت جلسه', 'Toplantı notu'],
} as const satisfies Record<string, Labels>

/** What a task can be. The first is what most are, and what one without a type is. */
export const TASK_TYPES = Object.keys(types) as (keyof typeof types)[]

const isKnown = (type: string): type is keyof typeof types => Object.hasOwn(types, type)

/** A type that people have made themselves is called as they call it. */
export function taskTypeLabel(type: string | null | undefined, language: Language = 'en') {
  const key = (type?.trim() || 'task').toLowerCase()
  const labels: Labels | null = isKnown(key) ? types[key] : null
  return labels ? pickLanguageText(language, ...labels) : type!.trim()
}
