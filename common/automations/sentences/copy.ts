import { createText } from '#common/core/text/createText.ts'

/** What rules say of themselves, on the screen and in what the server tells people. */
export const textIn = createText({
  'When somebody starts it': ['وقتی کسی آن را اجرا کند', 'Biri çalıştırınca'],
  'When {0}': ['وقتی {0}', '{0}'],
  '{0}, if {1}': ['{0}، اگر {1}', '{0}, {1}'],
  'run the selected action': ['اجرای اقدام انتخابی', 'seçilen eylemi çalıştır'],

  // Where it listens
  'Workspace-wide': ['کل ورکاسپیس', 'Tüm çalışma alanı'],
  Space: ['فضا', 'Alan'],
  List: ['لیست', 'Liste'],
  Channel: ['کانال', 'Kanal'],
  Form: ['فرم', 'Form'],
  'Not selected': ['انتخاب نشده', 'Seçilmedi'],

  // Conditions
  AND: ['و', 've'],
  OR: ['یا', 'veya'],
  'Not ({0})': ['نه ({0})', 'Değil ({0})'],
  '(empty group)': ['(گروه خالی)', '(boş grup)'],
  '{0} is': ['{0} برابر است با ...', '{0} ... ise'],
  '{0} is {1}': ['{0} برابر است با {1}', '{0} {1} ise'],
  '{0} is not': ['{0} برابر نیست با ...', '{0} ... değilse'],
  '{0} is not {1}': ['{0} برابر نیست با {1}', '{0} {1} değilse'],
  '{0} is set': ['{0} تعیین شده است', '{0} belirlenmişse'],
  '{0} is not set': ['{0} تعیین نشده است', '{0} belirlenmemişse'],
  '{0} is me': ['{0} خودم هستم', '{0} ben isem'],
  '{0} is greater than {1}': ['{0} بزرگ‌تر از {1} است', '{0} {1} değerinden büyükse'],
  '{0} is less than {1}': ['{0} کوچک‌تر از {1} است', '{0} {1} değerinden küçükse'],
  '{0} contains {1}': ['{0} شامل {1} است', '{0} {1} içeriyorsa'],
  '{0} does not contain {1}': ['{0} شامل {1} نیست', '{0} {1} içermiyorsa'],
  '{0} starts with {1}': ['{0} با {1} شروع می‌شود', '{0} {1} ile başlıyorsa'],
  '{0} ends with {1}': ['{0} با {1} پایان می‌یابد', '{0} {1} ile bitiyorsa'],
  '{0} matches {1}': ['{0} با الگوی {1} جور است', '{0} {1} ile eşleşiyorsa'],
  '{0} is between {1} and {2}': ['{0} بین {1} و {2} است', '{0} {1} ile {2} arasındaysa'],
  '{0} is before {1}': ['{0} پیش از {1} است', '{0} {1} tarihinden önceyse'],
  '{0} is after {1}': ['{0} پس از {1} است', '{0} {1} tarihinden sonraysa'],
  '{0} changed from {1}': ['{0} از {1} تغییر کرده است', '{0} {1} değerinden değiştiyse'],
  '{0} changed to {1}': ['{0} به {1} تغییر کرده است', '{0} {1} olarak değiştiyse'],
  '{0} is today': ['{0} امروز است', '{0} bugünse'],
  '{0} is tomorrow': ['{0} فردا است', '{0} yarınsa'],
  '{0} is overdue': ['{0} گذشته است', '{0} geçmişse'],
  '{0} is empty': ['{0} خالی است', '{0} boşsa'],
  '{0} is not empty': ['{0} خالی نیست', '{0} boş değilse'],
  '{0} has people': ['{0} کسی را دارد', '{0} içinde kişi varsa'],
  '{0} has no people': ['{0} کسی را ندارد', '{0} içinde kimse yoksa'],
  'minutes in {0}': ['دقیقه‌ها در {0}', '{0} durumundaki dakika'],

  // What an action works on, if it is not the task that the rule has heard of
  '{0} (parent task)': ['{0} (تسک والد)', '{0} (üst görev)'],
  '{0} (task of the event)': ['{0} (تسک رویداد)', '{0} (olayın görevi)'],
  '{0} (task {1})': ['{0} (تسک {1})', '{0} (görev: {1})'],

  // Actions: elsewhere
  'the personal list': ['لیست شخصی', 'kişisel liste'],
  'a list': ['یک لیست', 'bir liste'],
  'a space': ['یک فضا', 'bir alan'],
  'a channel': ['یک کانال', 'bir kanal'],
  'a form': ['یک فرم', 'bir form'],
  'a template': ['یک قالب', 'bir şablon'],
  'a field': ['یک فیلد', 'bir alan', 'of a form'],
  'a date': ['یک تاریخ', 'bir tarih'],
  'another status': ['وضعیتی دیگر', 'başka bir durum'],
  somebody: ['یک نفر', 'biri'],
  'do nothing': ['هیچ کاری', 'hiçbir şey yapma'],
})
