import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'You are not clocked in.': ['ورود شما ثبت نشده است.', 'Mesaiye başlamadınız.'],
  'The OK check-in is turned off in this workspace.': [
    'اعلام حال در این ورکاسپیس خاموش است.',
    'Durum bildirimi bu çalışma alanında kapalı.',
  ],
  'A shift ends after it starts, and lasts a day at most.': [
    'شیفت پس از شروع پایان می‌یابد و حداکثر یک شبانه‌روز است.',
    'Vardiya başladıktan sonra biter ve en fazla bir gün sürer.',
  ],
  'This person has a shift at this time already.': [
    'این فرد در این زمان از قبل شیفت دارد.',
    'Bu kişinin bu saatte zaten vardiyası var.',
  ],
  'This person is on approved leave at this time.': [
    'این فرد در این زمان مرخصی تأییدشده دارد.',
    'Bu kişi bu saatte onaylı izinde.',
  ],
  'You have a new shift': ['شیفت تازه‌ای دارید', 'Yeni bir vardiyanız var'],
  'Your shift was removed': ['شیفت شما برداشته شد', 'Vardiyanız kaldırıldı'],
  'Set the work schedule first: the online check goes by it.': [
    'نخست برنامهٔ کاری را تعیین کنید: بررسی آنلاین بودن بر اساس آن است.',
    'Önce çalışma programını belirleyin: çevrimiçi denetimi ona göre yapılır.',
  ],
  'The work schedule has changed in the meantime. Please look at it again.': [
    'برنامهٔ کاری در این میان تغییر کرده است. لطفاً دوباره نگاه کنید.',
    'Çalışma programı bu arada değişti. Lütfen yeniden bakın.',
  ],
  'Choose at least one person for HR.': [
    'دست‌کم یک نفر را برای منابع انسانی انتخاب کنید.',
    'İK için en az bir kişi seçin.',
  ],
  'This person is not an active member of the workspace.': [
    'این فرد عضو فعال ورکاسپیس نیست.',
    'Bu kişi çalışma alanının etkin üyesi değil.',
  ],
  'You did not clock out': ['خروج خود را ثبت نکردید', 'Mesainizi bitirmediniz'],
  'Your work counts until {0}.': ['کار شما تا {0} حساب شد.', 'Çalışmanız {0} tarihine kadar sayıldı.'],
  'You were not there': ['شما حضور نداشتید', 'Yerinizde değildiniz'],
})
