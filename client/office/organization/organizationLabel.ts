import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { numberedKind } from '#common/office/numberedKinds.ts'
import type { NumberingSeriesFields, ORGANIZATION_EVENTS } from '#common/office/records.ts'

type Key = NumberingSeriesFields['purpose' | 'status' | 'calendar'] | (typeof ORGANIZATION_EVENTS)[number] | 'ANY_KIND'

const labels: Record<Key, [english: string, persian: string, turkish: string]> = {
  OUTGOING: ['Outgoing letters', 'نامه‌های صادره', 'Giden evrak'],
  INCOMING: ['Incoming letters', 'نامه‌های وارده', 'Gelen evrak'],
  INTERNAL: ['Internal correspondence', 'مکاتبات داخلی', 'İç yazışmalar'],
  CONTRACT: ['Contracts', 'قراردادها', 'Sözleşmeler'],
  GENERAL: ['General', 'عمومی', 'Genel'],

  ACTIVE: ['Active', 'فعال', 'Aktif'],
  PAUSED: ['Paused', 'متوقف', 'Duraklatıldı'],
  CLOSED: ['Closed', 'بسته', 'Kapalı'],

  ANY_KIND: ['Everything', 'همه چیز', 'Her şey'],

  persian: ['Persian (Solar)', 'هجری شمسی', 'Hicri şemsi'],
  gregory: ['Gregorian', 'میلادی', 'Miladi'],

  ENABLED: ['Turned the organization on', 'سازمان را روشن کرد', 'Organizasyonu açtı'],
  DISABLED: ['Turned the organization off', 'سازمان را خاموش کرد', 'Organizasyonu kapattı'],
  HEAD_APPOINTED: [
    'Appointed the head of Systems and Procedures',
    'مدیر سیستم‌ها و روش‌ها را منصوب کرد',
    'Sistemler ve Prosedürler yöneticisini atadı',
  ],
  HEAD_DISMISSED: [
    'Ended the post of the head of Systems and Procedures',
    'به سمت مدیر سیستم‌ها و روش‌ها پایان داد',
    'Sistemler ve Prosedürler yöneticisinin görevini sonlandırdı',
  ],
  PROCEDURE_CHANGED: [
    'Changed the instructions for registration',
    'راهنمای ثبت را تغییر داد',
    'Kayıt yönergesini değiştirdi',
  ],
  CHART_PUBLISHED: ['Published the chart', 'نمودار سازمانی را منتشر کرد', 'Şemayı yayımladı'],
  SERIES_CREATED: ['Created a numbering series', 'سری شماره‌گذاری ایجاد کرد', 'Numaralandırma serisi oluşturdu'],
  SERIES_CHANGED: ['Changed a numbering series', 'سری شماره‌گذاری را تغییر داد', 'Numaralandırma serisini değiştirdi'],
  REFERENCES_IMPORTED: ['Imported historical references', 'ارجاع‌های پیشین را وارد کرد', 'Eski numaraları ekledi'],
}

/** What a key of the organization says, such as the purpose of a series. One that is newer than this browser says itself. */
export function organizationLabel(key: string, language: Language = 'en') {
  const names = Object.hasOwn(labels, key) ? labels[key as Key] : numberedKind(key)?.names
  return names ? pickLanguageText(language, ...names) : key.replaceAll('_', ' ')
}
