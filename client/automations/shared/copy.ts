import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'There is no such variable, and it would go out as it is typed: {0}': [
    'این متغیر وجود ندارد و همان‌گونه که نوشته شده فرستاده می‌شود: {0}',
    'Böyle bir değişken yok, olduğu gibi gönderilir: {0}',
  ],
  '{0} may not see “{1}”': ['{0} اجازهٔ دیدن «{1}» را ندارد', '{0}, “{1}” alanını göremez'],
  'Browse the space and list, then choose the task.': [
    'فضا و لیست را مرور کنید، سپس تسک را انتخاب کنید.',
    'Alana ve listeye göz atın, sonra görevi seçin.',
  ],
  'Choose a date': ['انتخاب تاریخ', 'Tarih seçin'],
  'Choose a space': ['انتخاب فضا', 'Alan seçin'],
  'Choose a task': ['انتخاب تسک', 'Görev seçin'],
  'Choose the location in your workspace hierarchy.': [
    'محل مورد نظر را در ساختار ورکاسپیس انتخاب کنید.',
    'Çalışma alanınızdaki yeri seçin.',
  ],
  'Clear selection': ['پاک کردن انتخاب', 'Seçimi temizle'],
  'No matching options': ['گزینه‌ای پیدا نشد', 'Eşleşen seçenek yok'],
  'Often used': ['پرکاربرد', 'Sık kullanılan'],
  'Previous selection; open to review': ['انتخاب قبلی؛ برای بررسی باز کنید', 'Önceki seçim; gözden geçirmek için açın'],
  'Search name or email...': ['جستجوی نام یا ایمیل…', 'Ad veya e-posta ara...'],
  'Search options': ['جستجوی گزینه‌ها', 'Seçeneklerde ara'],
  Selected: ['انتخاب‌شده', 'Seçilenler'],
  'Selected space': ['فضای انتخاب‌شده', 'Seçilen alan'],
  task: ['تسک', 'görev'],
  '{0} selected': ['{0} انتخاب‌شده', '{0} seçildi'],
})
