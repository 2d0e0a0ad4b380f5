import { type Language, pickLanguageText } from '#common/core/text/language.ts'

/** Lists that everybody has. Records keep their English names. */
const BUILT_IN_LIST_NAMES: Readonly<Record<string, readonly [persian: string, turkish: string]>> = {
  'all tasks': ['همه تسک‌ها', 'Tüm Görevler'],
  'shared with me': ['اشتراک‌گذاری‌شده با من', 'Benimle Paylaşılanlar'],
  inbox: ['صندوق ورودی', 'Gelen Kutusu'],
  replies: ['پاسخ‌ها', 'Yanıtlar'],
  'assigned to me': ['واگذار شده به من', 'Bana Atananlar'],
  'today & overdue': ['امروز و عقب‌افتاده', 'Bugün ve Gecikmiş'],
  'personal list': ['لیست شخصی', 'Kişisel Liste'],
}

/** What people have named themselves stays as it is. */
export function localizeBuiltinListName(name: string, language: Language) {
  const key = name.trim().toLowerCase()
  return Object.hasOwn(BUILT_IN_LIST_NAMES, key) ? pickLanguageText(language, name, ...BUILT_IN_LIST_NAMES[key]!) : name
}
