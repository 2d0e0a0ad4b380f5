/*
 * Holds the sidebar's words in Persian and Turkish and gives out the useText hook that the
 * components here translate with.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * The English text is itself the key, and the pair goes by position: Persian first, Turkish
 * second. Changing an English text means changing it wherever it is passed to t.
 */
export const { useText } = defineCopy({
  Pages: ['صفحه‌ها', 'Sayfalar'],
  Home: ['خانه', 'Ana sayfa'],
  Inbox: ['صندوق ورودی', 'Gelen Kutusu'],
  Replies: ['پاسخ‌ها', 'Yanıtlar'],
  Meetings: ['جلسه‌ها', 'Toplantılar'],
  Dashboards: ['داشبوردها', 'Panolar'],
  Reports: ['گزارش‌ها', 'Raporlar'],
  Automations: ['اتوماسیون‌ها', 'Otomasyonlar'],
  Templates: ['قالب‌ها', 'Şablonlar'],
  Timesheet: ['تایم‌شیت', 'Zaman çizelgesi'],
  Interactions: ['تعامل‌ها', 'Etkileşimler'],
  'My Tasks': ['تسک‌های من', 'Görevlerim'],
  'Assigned to me': ['واگذار شده به من', 'Bana atananlar'],
  'Today & Overdue': ['امروز و عقب‌افتاده', 'Bugün ve Gecikmiş'],
  'Personal List': ['لیست شخصی', 'Kişisel Liste'],
  Spaces: ['فضاها', 'Alanlar'],
  'Create Space': ['ایجاد فضا', 'Alan oluştur'],
  'New workspace': ['فضای کاری جدید', 'Yeni çalışma alanı'],
  'Workspace name is required.': ['نام ورکاسپیس الزامی است.', 'Çalışma alanı adı gereklidir.'],
  Integrations: ['اتصال‌ها', 'Entegrasyonlar'],
})
