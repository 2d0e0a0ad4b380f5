import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Open “Field visits”': ['باز کردن «بازدیدهای میدانی»', '“Saha ziyaretleri”ni aç'],
  'The connection is back. Your notes can become tasks under “Field visits”.': [
    'اتصال برگشت. یادداشت‌های شما در «بازدیدهای میدانی» می‌توانند وظیفه شوند.',
    'Bağlantı geri geldi. Notlarınız “Saha ziyaretleri” altında görev olabilir.',
  ],
  'Encrypted offline records': ['پرونده‌های آفلاین رمزگذاری‌شده', 'Şifreli çevrimdışı kayıtlar'],
  'Selected record titles and customer names are available for four hours. Edit a title or draft a note, save the encrypted file, then review and sync after reconnecting. Access revoked while offline takes effect on reconnect; the saved copy remains readable until expiry.':
    [
      'عنوان پرونده‌های انتخابی و نام مشتری‌ها چهار ساعت در دسترس است. عنوان را تغییر دهید یا یادداشتی بنویسید، پروندهٔ رمزگذاری‌شده را ذخیره کنید و پس از اتصال، تغییر را بررسی و همگام کنید. دسترسی‌ای که در این فاصله گرفته شود پس از اتصال اعمال می‌شود؛ نسخهٔ ذخیره‌شده تا پایان مهلت خوانا می‌ماند.',
      'Seçilen kayıt başlıkları ve müşteri adları dört saat kullanılabilir. Bir başlığı değiştirin veya not yazın, şifreli dosyayı kaydedin, yeniden bağlanınca gözden geçirip eşitleyin. Çevrimdışıyken kaldırılan erişim yeniden bağlanınca geçerli olur; kayıtlı kopya süresi dolana kadar okunabilir.',
    ],
  'This needs a secure connection': ['این کار به اتصال امن نیاز دارد', 'Bunun için güvenli bir bağlantı gerekir'], // over HTTPS
  'File passphrase, at least 16 characters': ['رمز پرونده، دست‌کم ۱۶ نویسه', 'Dosya şifresi, en az 16 karakter'],
  'You chose it when you saved the file.': [
    'همان رمزی که هنگام ذخیرهٔ فایل انتخاب کردید.',
    'Dosyayı kaydederken seçtiğiniz şifre.',
  ],
  'You open the file with it again. Nobody can recover it.': [
    'فایل را دوباره با همین رمز باز می‌کنید. کسی نمی‌تواند آن را بازیابی کند.',
    'Dosyayı yine bununla açarsınız. Kimse onu kurtaramaz.',
  ],
  'Open encrypted records': ['باز کردن پرونده‌های رمزگذاری‌شده', 'Şifreli kayıtları aç'],
  'What you have changed is kept until you close this page. It is there again when you open the same records.': [
    'تغییرهای شما تا بستن این صفحه نگه داشته می‌شود و با باز کردن همان پرونده‌ها برمی‌گردد.',
    'Yaptığınız değişiklikler bu sayfayı kapatana kadar saklanır. Aynı kayıtları açtığınızda yeniden görünür.',
  ],
  'The records have closed: you turned to another window, or their time was over.': [
    'پرونده‌ها بسته شدند: به پنجرهٔ دیگری رفتید یا مهلت آن‌ها تمام شد.',
    'Kayıtlar kapandı: başka bir pencereye geçtiniz veya süreleri doldu.',
  ],
  'Invalid, foreign or expired offline pack': [
    'بسته باز نشد؛ رمز، دسترسی یا مهلت را بررسی کنید.',
    'Paket açılamadı. Şifreyi, erişimi veya süreyi denetleyin.',
  ],
  'Offline file exceeds limit': ['حجم این فایل بیش از حد مجاز است.', 'Çevrimdışı dosya sınırı aşıyor'],

  'Record kind': ['نوع پرونده', 'Kayıt türü'],
  'Find record': ['جستجوی پرونده', 'Kayıt bul'],
  'No records found.': ['پرونده‌ای پیدا نشد.', 'Kayıt bulunamadı.'],
  'At most {0} records': ['حداکثر {0} پرونده', 'En fazla {0} kayıt'],
  'I approve an encrypted four-hour copy of the selected records.': [
    'ذخیره رمزگذاری‌شده اطلاعات انتخابی برای چهار ساعت را تأیید می‌کنم.',
    'Seçilen kayıtların dört saatlik şifreli kopyasını onaylıyorum.',
  ],
  'Prepare offline pack': ['آماده‌سازی بسته', 'Çevrimdışı paket hazırla'],

  'Expires: {0}': ['انقضا: {0}', 'Bitiş: {0}'],
  'You may not read this record any more.': [
    'دیگر اجازهٔ خواندن این پرونده را ندارید.',
    'Bu kaydı artık okuyamazsınız.',
  ],
  'Offline edit': ['تغییر آفلاین', 'Çevrimdışı değişiklik'],
  'Change title': ['تغییر عنوان', 'Başlığı değiştir'],
  'Add note': ['افزودن یادداشت', 'Not ekle'],
  'Offline change text': ['متن تغییر آفلاین', 'Çevrimdışı değişiklik metni'],
  'Save encrypted records and edits': [
    'ذخیرهٔ رمزگذاری‌شدهٔ پرونده‌ها و تغییرها',
    'Şifreli kayıtları ve değişiklikleri kaydet',
  ],
  'Clear unlocked copy': ['پاک کردن نسخهٔ بازشده', 'Açık kopyayı temizle'],
  'Discard your changes?': ['تغییرهای شما کنار گذاشته شود؟', 'Değişiklikleriniz atılsın mı?'],
  'They are not in the file yet.': ['هنوز در فایل ذخیره نشده‌اند.', 'Henüz dosyada değiller.'],

  'I reviewed this change for synchronization.': [
    'تغییر را برای همگام‌سازی بررسی کردم.',
    'Bu değişikliği eşitleme için gözden geçirdim.',
  ],
  'Sync with conflict check': ['همگام‌سازی با بررسی تعارض', 'Çakışma denetimiyle eşitle'],
  'If the record changed, prepare a fresh pack and compare your edit with the current version.': [
    'در تعارض، بسته تازه بگیرید و تغییر را با نسخه فعلی مقایسه کنید.',
    'Kayıt değiştiyse yeni bir paket hazırlayın ve değişikliğinizi güncel sürümle karşılaştırın.',
  ],
  'Show the current version': ['نمایش نسخهٔ فعلی', 'Güncel sürümü göster'],
  'Your change is in the CRM': ['تغییر شما در مدیریت مشتریان ثبت شد', 'Değişikliğiniz CRM’de'],

  'The connection is back. Sync what you have changed, or save it in the file.': [
    'اتصال برقرار شد. تغییرهایتان را همگام کنید یا در فایل ذخیره کنید.',
    'Bağlantı geri geldi. Değişikliklerinizi eşitleyin veya dosyaya kaydedin.',
  ],
  'Open the CRM': ['باز کردن مدیریت مشتریان', 'CRM’yi aç'],
})
