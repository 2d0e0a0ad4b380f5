import { type Language, pickLanguageText } from '#common/core/text/language.ts'

/** What an import does, in this order. */
export const IMPORT_STAGES = {
  read: ['Loading workspace data', 'در حال بارگذاری داده‌های ورکاسپیس', 'Çalışma alanı verileri yükleniyor'],
  people: ['Preparing workspace members', 'در حال آماده‌سازی اعضای ورکاسپیس', 'Çalışma alanı üyeleri hazırlanıyor'],
  locations: [
    'Preparing destination spaces and lists',
    'در حال آماده‌سازی فضاها و لیست‌های مقصد',
    'Hedef alanlar ve listeler hazırlanıyor',
  ],
  statuses: [
    'Updating destination list statuses',
    'در حال به‌روزرسانی وضعیت‌های لیست‌های مقصد',
    'Hedef listelerin durumları güncelleniyor',
  ],
  fields: ['Preparing custom fields', 'در حال آماده‌سازی فیلدهای سفارشی', 'Ek alanlar hazırlanıyor'],
  tasks: ['Importing tasks', 'در حال درون‌ریزی تسک‌ها', 'Görevler içe aktarılıyor'],
  duplicates: ['Skipping matching tasks', 'در حال رد کردن تسک‌های مشابه', 'Eşleşen görevler atlanıyor'],
  comments: ['Importing task comments', 'در حال درون‌ریزی نظرهای تسک‌ها', 'Görev yorumları içe aktarılıyor'],
  workspace: [
    'Importing the workspace backup',
    'در حال درون‌ریزی نسخهٔ پشتیبان ورکاسپیس',
    'Çalışma alanı yedeği içe aktarılıyor',
  ],
} as const satisfies Record<string, readonly [english: string, persian: string, turkish: string]>
export type ImportStage = keyof typeof IMPORT_STAGES

export function importStageLabel(stage: string, language: Language) {
  if (!Object.hasOwn(IMPORT_STAGES, stage)) return ''
  const [english, persian, turkish] = IMPORT_STAGES[stage as ImportStage]
  return pickLanguageText(language, english, persian, turkish)
}
