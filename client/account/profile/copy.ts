import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Codes and text messages no longer reach you once you save this, until you verify the new number.': [
    'پس از ذخیرهٔ این شماره، کدها و پیامک‌ها به شما نمی‌رسند تا شمارهٔ تازه را تأیید کنید.',
    'Bunu kaydettikten sonra, yeni numarayı doğrulayana kadar kodlar ve SMS’ler size ulaşmaz.',
  ],
  Language: ['زبان', 'Dil'],
  'Language and look': ['زبان و ظاهر', 'Dil ve görünüm'],
  'Your choices apply at once, on all your devices.': [
    'انتخاب‌های شما بی‌درنگ و روی همهٔ دستگاه‌هایتان اعمال می‌شود.',
    'Seçimleriniz hemen ve tüm cihazlarınızda geçerli olur.',
  ],
  'Light or dark': ['روشن یا تیره', 'Açık veya koyu'],
  'Like the device': ['مانند دستگاه', 'Cihazla aynı'],
  Light: ['روشن', 'Açık'],
  Dark: ['تیره', 'Koyu'],
  'Text size': ['اندازهٔ متن', 'Metin boyutu'],
  Small: ['کوچک', 'Küçük'],
  Normal: ['معمولی', 'Normal'],
  Large: ['بزرگ', 'Büyük'],
  Larger: ['بزرگ‌تر', 'Daha büyük'],
  Largest: ['بزرگ‌ترین', 'En büyük'],
  'Accent color': ['رنگ اصلی', 'Vurgu rengi'],
  'Color of unread numbers': ['رنگ شمار خوانده‌نشده‌ها', 'Okunmamış sayılarının rengi'],
  Neutral: ['خنثی', 'Nötr'],
  Ember: ['اخگری', 'Kor'],
  Gray: ['خاکستری', 'Gri'],
  Indigo: ['نیلی', 'Çivit mavisi'],
  Blue: ['آبی', 'Mavi'],
  Pink: ['صورتی', 'Pembe'],
  Violet: ['بنفش', 'Menekşe'],
  Orange: ['نارنجی', 'Turuncu'],
  Teal: ['سبزآبی', 'Turkuaz'],
  Emerald: ['زمردی', 'Zümrüt'],
  Red: ['قرمز', 'Kırmızı'],
  Green: ['سبز', 'Yeşil'],
  Yellow: ['زرد', 'Sarı'],
  'Your choice holds on this device, but could not be saved with your account.': [
    'انتخاب شما روی این دستگاه برقرار است، اما در حسابتان ذخیره نشد.',
    'Seçiminiz bu cihazda geçerli, ancak hesabınıza kaydedilemedi.',
  ],

  // What people say of themselves
  'Your colleagues see this in every workspace.': [
    'همکارانتان در همهٔ ورکاسپیس‌ها این را می‌بینند.',
    'İş arkadaşlarınız bunu her çalışma alanında görür.',
  ],
  Profile: ['پروفایل', 'Profil'],
  'Full name': ['نام و نام خانوادگی', 'Ad soyad'],
  Title: ['عنوان', 'Unvan', 'of a person'],
  Phone: ['تلفن', 'Telefon'],
  'About me': ['دربارهٔ من', 'Hakkımda'],
  'Save profile': ['ذخیره پروفایل', 'Profili kaydet'],
  'Profile updated': ['پروفایل به‌روز شد', 'Profil güncellendi'],
  'Your profile could not be saved.': ['پروفایل شما ذخیره نشد.', 'Profiliniz kaydedilemedi.'],

  // The messenger's ID
  'Messenger @ID': ['شناسه پیام‌رسان', 'Mesajlaşma @Kimliği'],
  'People can find you by this @ID or your exact email, even without a shared workspace.': [
    'افراد با این شناسه یا ایمیل دقیق، بدون فضای کاری مشترک نیز شما را پیدا می‌کنند.',
    'Ortak çalışma alanı olmadan da bu @Kimlik veya tam e-postanızla bulunabilirsiniz.',
  ],
  '@ID': ['شناسه', '@Kimlik'],
  'Save @ID': ['ذخیره شناسه', '@Kimliği kaydet'],

  // The reminder
  'Task close reminder': ['یادآور بستن تسک', 'Görev kapatma hatırlatıcısı'],
  'Remind me before closing a task': ['یادآوری هنگام بستن تسک', 'Görevi kapatmadan önce hatırlat'],
  'After saving edits, remind me to review selected fields that are still unchanged.': [
    'پس از ذخیره ویرایش‌ها، بررسی فیلدهای انتخاب‌شده‌ای را که تغییر نکرده‌اند یادآوری کن.',
    'Düzenlemeler kaydedildikten sonra değişmeyen seçili alanları gözden geçirmemi hatırlat.',
  ],
  'Add a field': ['افزودن فیلد', 'Alan ekle'],

  // The password
  'Current password': ['رمز عبور فعلی', 'Mevcut şifre'],
  'New password': ['رمز عبور تازه', 'Yeni şifre'],
  'Repeat new password': ['تکرار رمز عبور تازه', 'Yeni şifreyi tekrarlayın'],
  'Change password': ['تغییر رمز عبور', 'Şifreyi değiştir'],
  'Password changed': ['رمز عبور تغییر کرد', 'Şifre değiştirildi'],
  'Your other devices have been signed out.': [
    'دستگاه‌های دیگر شما از حساب خارج شدند.',
    'Diğer cihazlarınızda oturum kapatıldı.',
  ],
  'Your password could not be changed.': ['رمز عبور شما تغییر نکرد.', 'Şifreniz değiştirilemedi.'],
})
