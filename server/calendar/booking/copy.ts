import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} has booked “{1}”': ['{0} «{1}» را رزرو کرد', '{0}, “{1}” için randevu aldı'],
  'Your appointment: {0}': ['قرار شما: {0}', 'Randevunuz: {0}'],
  '{0} has a new time': ['زمان {0} تغییر کرد', '{0} için yeni bir zaman var'],
  'The address of {0} has changed': ['نشانی {0} تغییر کرد', '{0} için adres değişti'],
  '{0} was cancelled': ['{0} لغو شد', '{0} iptal edildi'],
  'Your appointment with {0} does not take place.': [
    'قرار شما با {0} برگزار نمی‌شود.',
    '{0} ile randevunuz yapılmayacak.',
  ],
  'Open meeting link': ['باز کردن لینک جلسه', 'Toplantı bağlantısını aç'],

  'This booking page is not available.': ['این صفحه رزرو در دسترس نیست.', 'Bu randevu sayfası kullanılamıyor.'],
  'The workspace owner allows no public links.': [
    'مالک ورکاسپیس پیوند عمومی را مجاز نکرده است.',
    'Çalışma alanı sahibi herkese açık bağlantılara izin vermiyor.',
  ],
  'Another booking page has this address already. Please choose another one.': [
    'صفحهٔ رزرو دیگری این نشانی را دارد. نشانی دیگری انتخاب کنید.',
    'Başka bir randevu sayfası bu adresi kullanıyor. Lütfen başka bir adres seçin.',
  ],
  'You can have {0} booking pages at most.': [
    'حداکثر {0} صفحهٔ رزرو می‌توانید داشته باشید.',
    'En fazla {0} randevu sayfanız olabilir.',
  ],
  'That time is no longer available. Please choose another.': [
    'این زمان دیگر آزاد نیست. یک زمان دیگر انتخاب کنید.',
    'Bu saat artık uygun değil. Lütfen başka bir zaman seçin.',
  ],
  'Choose some days, and hours in which at least one appointment has room.': [
    'چند روز و ساعت‌هایی را انتخاب کنید که دست‌کم یک قرار در آن‌ها جا شود.',
    'En az bir randevunun sığacağı günler ve saatler seçin.',
  ],
  'It is already reserved at that time.': ['در این زمان قبلاً رزرو شده است.', 'O saatte zaten rezerve edilmiş.'],
  'A reservation ends after it starts, and lasts 31 days at most.': [
    'پایان رزرو باید پس از شروع آن باشد و حداکثر ۳۱ روز طول بکشد.',
    'Rezervasyon başladıktan sonra biter ve en fazla 31 gün sürer.',
  ],
})
