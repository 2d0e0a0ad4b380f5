import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import {
  humanizeStatusKey,
  type Status,
  statusDisplayLabel,
  statusRawValue,
  statusRecordName,
} from '#common/tasks/statusVocabulary.ts'

/** Statuses that everybody has. Whatever else people call theirs is a name, and stays as it is. */
const builtIn: Readonly<Record<string, readonly [persian: string, turkish: string]>> = {
  todo: ['برای انجام', 'Yapılacak'],
  inprogress: ['در حال انجام', 'Devam Ediyor'],
  review: ['بازبینی', 'İncelemede'],
  inreview: ['در حال بازبینی', 'İncelemede'],
  done: ['انجام‌شده', 'Tamamlandı'],
  completed: ['تکمیل‌شده', 'Tamamlandı'],
  closed: ['بسته‌شده', 'Kapalı'],
  checking: ['در حال بررسی', 'Kontrol ediliyor'],
  complete: ['تکمیل‌شده', 'Tamamlandı'],
  failed: ['ناموفق', 'Başarısız'],
  blocked: ['مسدود', 'Engellendi'],
  backlog: ['بکلاگ', 'İş Listesi'],
  open: ['باز', 'Açık'],
  received: ['دریافت‌شده', 'Alındı'],
  preparing: ['در حال آماده‌سازی', 'Hazırlanıyor'],
  notstarted: ['شروع‌نشده', 'Başlatılmadı'],
  onhold: ['متوقف', 'Beklemede'],
  cancelled: ['لغوشده', 'İptal Edildi'],
  canceled: ['لغوشده', 'İptal Edildi'],
}

const wordOf = (label: string) => label.toLowerCase().replace(/[\s_-]+/g, '')

/** The name of a status as the person reads it. The context helps where only its value is known, as in a task. */
export function localizedStatusLabel(status: Status, language: Language, context: object = {}) {
  const label = statusDisplayLabel(status, context)
  // Of the usual words this one alone is two, and its value does not show that.
  const english = label === 'Todo' && !statusRecordName(status) ? 'To Do' : label
  const { name_fa, label_fa, name_tr, label_tr } = status && typeof status === 'object' ? status : {}
  const own = pickLanguageText(language, '', name_fa || label_fa || '', name_tr || label_tr || '')
  const word = wordOf(humanizeStatusKey(statusRawValue(status)))
  const known = word === wordOf(english) && Object.hasOwn(builtIn, word) ? builtIn[word] : undefined
  return own || pickLanguageText(language, english, ...(known ?? []))
}
