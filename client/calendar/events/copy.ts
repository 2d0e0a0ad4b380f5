import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  // The page
  'Calendar view': ['نمای تقویم', 'Takvim görünümü'],
  Week: ['هفته', 'Hafta'],
  'Week {0}': ['هفتهٔ {0}', '{0}. hafta'],
  'Weeks {0} to {1}': ['هفته‌های {0} تا {1}', '{0} – {1}. haftalar'],
  Month: ['ماه', 'Ay'],
  Year: ['سال', 'Yıl'],
  'Earlier period': ['بازهٔ قبل', 'Önceki dönem'],
  'Later period': ['بازهٔ بعد', 'Sonraki dönem'],
  'Outside calendars': ['تقویم‌های بیرونی', 'Dış takvimler'],
  Outside: ['بیرونی', 'Dış takvimler'],
  Focus: ['تمرکز', 'Odak'],
  Shown: ['نمایش', 'Gösterilen'],
  Imported: ['واردشده', 'İçe aktarılan'],
  'New event': ['رویداد جدید', 'Yeni etkinlik'],
  'Rooms and booking pages': ['اتاق‌ها و صفحه‌های رزرو', 'Odalar ve randevu sayfaları'],
  '1 event': ['۱ رویداد', '1 etkinlik'],
  '{0} events': ['{0} رویداد', '{0} etkinlik'],
  'Nothing on this day.': ['این روز خالی است.', 'Bu gün boş.'],
  'Could not load all calendar data.': [
    'بارگذاری بخشی از اطلاعات تقویم انجام نشد.',
    'Takvim verilerinin bir kısmı yüklenemedi.',
  ],
  'Move “{0}”?': ['«{0}» جابه‌جا شود؟', '“{0}” taşınsın mı?'],
  'From {0} to {1}. Whoever is invited hears of it at once.': [
    'از {0} به {1}. همهٔ دعوت‌شده‌ها بی‌درنگ باخبر می‌شوند.',
    'Eski zaman: {0}. Yeni zaman: {1}. Davetliler hemen haber alır.',
  ],
  'Move meeting': ['جابه‌جایی جلسه', 'Toplantıyı taşı'],
  'Could not move the event': ['رویداد جابه‌جا نشد', 'Etkinlik taşınamadı'],

  // An event
  'Imported event': ['رویداد واردشده', 'İçe aktarılan etkinlik'],
  'All-day': ['کل روز', 'Tüm gün'],
  'Invitation from {0}': ['دعوت از {0}', '{0} davet ediyor'],
  Decline: ['نپذیرفتن', 'Reddet'],
  'Accept: {0}': ['پذیرفتن: {0}', 'Kabul et: {0}'],
  'Decline: {0}': ['نپذیرفتن: {0}', 'Reddet: {0}'],
  'Join meeting': ['پیوستن به جلسه', 'Toplantıya katıl'],
  'The event was not removed': ['رویداد برداشته نشد', 'Etkinlik kaldırılmadı'],
  'Take out of the calendar': ['برداشتن از تقویم', 'Takvimden çıkar'],
  'The task is still in the calendar': ['تسک هنوز در تقویم است', 'Görev hâlâ takvimde'],
  'Change focus': ['تغییر تمرکز', 'Odağı değiştir'],

  // Its people
  'Ririda user': ['کاربر Ririda', 'Ririda kullanıcısı'],
  'External guest': ['مهمان خارجی', 'Harici konuk'],
  Organizer: ['برگزارکننده', 'Düzenleyen'],
  Maybe: ['شاید', 'Belki'],
  Awaiting: ['در انتظار', 'Bekliyor'],

  // A new one
  'What to create': ['چه چیزی ساخته شود', 'Ne oluşturulsun'],
  'What is it about?': ['دربارهٔ چیست؟', 'Konu nedir?'],
  'What is to be done?': ['چه کاری باید انجام شود؟', 'Ne yapılacak?'],
  'End time': ['ساعت پایان', 'Bitiş saati'],
  'Add people': ['افزودن افراد', 'Kişi ekle'],
  Choose: ['انتخاب', 'Seç'],
  'Add a description': ['افزودن توضیح', 'Açıklama ekle'],
  'The end must be after the start.': ['پایان باید پس از شروع باشد.', 'Bitiş, başlangıçtan sonra olmalıdır.'],
  'Could not save the event': ['ذخیره رویداد انجام نشد', 'Etkinlik kaydedilemedi'],
  'More options': ['گزینه‌های بیشتر', 'Diğer seçenekler'],
  'Create meeting': ['ایجاد جلسه', 'Toplantı oluştur'],
})
