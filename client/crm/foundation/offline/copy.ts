/*
 * Supplies the wording of the offline records screens in Persian and Turkish, looked up by the
 * English sentence itself. `defineCopy` takes the table and gives back `useText`, and a component
 * calls the function it gets from that hook with an English key, as `useClearOffline` does with
 * “Discard your changes?”. The keys therefore tie this table to its callers: rewording one here
 * means rewording it wherever it is asked for. The groups between the blank lines roughly follow a
 * pack's way: opening a file, choosing records, editing and saving, syncing, and coming back
 * online.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each pair holds Persian first and Turkish second, so swapping them would show the wrong language
 * without any type error. A key must match its caller letter for letter, including the curly
 * quotes in “Field visits”. “Offline file exceeds limit” and “Invalid, foreign or expired offline
 * pack” are also the exact messages of errors thrown in offlineCopy.ts and offlinePackFile.ts, so
 * change both sides together. `{0}` marks the place of a value and has to stay in both
 * translations. “Four hours” is plain text here, while `LONGEST_LIFE_MS` in offlinePackFile.ts
 * enforces it; a new duration needs both changed.
 */
export const { useText } = defineCopy({
  'Open “Field visits”': ['باز کردن «بازدیدهای میدانی»', '“Saha ziyaretleri”ni aç'],
  'The connection is back. Your notes can become tasks under “Field visits”.': [
    'اتصال برگشت. یادداشت‌های شما در «بازدیدهای میدانی» می‌توانند تسک شوند.',
    'Bağlantı geldi. Notlarınızı “Saha ziyaretleri” bölümünde göreve dönüştürebilirsiniz.',
  ],
  'Encrypted offline records': ['پرونده‌های آفلاین رمزگذاری‌شده', 'Yanınıza alacağınız kayıtlar'],
  'Selected record titles and customer names are available for four hours. Edit a title or draft a note, save the encrypted file, then review and sync after reconnecting. Access revoked while offline takes effect on reconnect; the saved copy remains readable until expiry.':
    [
      'عنوان پرونده‌ها و نام مشتری‌ها چهار ساعت در دسترس است. عنوان را تغییر دهید یا یادداشتی بنویسید و فایل را ذخیره کنید. پس از اتصال، تغییرها را بررسی و همگام کنید. اگر در این میان دسترسی شما گرفته شود، فایل تا پایان مهلتش باز می‌شود.',
      'Seçtiğiniz kayıtların başlıklarını ve müşteri adlarını şifreli bir dosyaya alın; dört saat boyunca bağlantısız kullanabilirsiniz. Bağlantı gelince değişikliklerinizi kontrol edip CRM’e aktarın.',
    ],
  'This needs a secure connection': ['این کار به اتصال امن نیاز دارد', 'Bunun için güvenli bir bağlantı gerekir'], // over HTTPS
  'File passphrase, at least 16 characters': ['رمز فایل، دست‌کم ۱۶ نویسه', 'Dosya şifresi, en az 16 karakter'],
  'You chose it when you saved the file.': [
    'همان رمزی که هنگام ذخیرهٔ فایل انتخاب کردید.',
    'Dosyayı kaydederken seçtiğiniz şifre.',
  ],
  'You open the file with it again. Nobody can recover it.': [
    'فایل را با همین رمز باز می‌کنید. اگر گم شود، کسی نمی‌تواند آن را برگرداند.',
    'Dosyayı bununla açarsınız. Unutursanız kimse açamaz.',
  ],
  'Open encrypted records': ['باز کردن فایل رمزدار', 'Dosyayı aç'],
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
    'Dosya açılamadı. Şifre yanlış, süresi dolmuş ya da dosya size ait değil.',
  ],
  'Offline file exceeds limit': ['حجم این فایل بیش از حد مجاز است.', 'Dosya çok büyük'],

  'Record kind': ['نوع پرونده', 'Kayıt türü'],
  'Find record': ['جستجوی پرونده', 'Kayıt ara'],
  'No records found.': ['پرونده‌ای پیدا نشد.', 'Kayıt bulunamadı.'],
  'At most {0} records': ['حداکثر {0} پرونده', 'En fazla {0} kayıt'],
  'I approve an encrypted four-hour copy of the selected records.': [
    'ذخیره رمزگذاری‌شده اطلاعات انتخابی برای چهار ساعت را تأیید می‌کنم.',
    'Seçilen kayıtların dört saatlik şifreli kopyasını almak istiyorum.',
  ],
  'Prepare offline pack': ['آماده‌سازی بسته', 'Dosyayı hazırla'],

  'Expires: {0}': ['انقضا: {0}', 'Bitiş: {0}'],
  'You may not read this record any more.': [
    'دیگر اجازهٔ خواندن این پرونده را ندارید.',
    'Bu kaydı artık okuyamazsınız.',
  ],
  'Offline edit': ['تغییر بدون اینترنت', 'Değişiklik'],
  'Change title': ['تغییر عنوان', 'Başlığı değiştir'],
  'Add note': ['افزودن یادداشت', 'Not ekle'],
  'Offline change text': ['متن', 'Yeni metin'],
  'Save encrypted records and edits': ['ذخیره در فایل رمزدار', 'Dosyayı kaydet'],
  'Clear unlocked copy': ['بستن پرونده‌ها', 'Dosyayı kapat'],
  'Discard your changes?': ['تغییرهای شما کنار گذاشته شود؟', 'Değişiklikleriniz silinsin mi?'],
  'They are not in the file yet.': ['هنوز در فایل ذخیره نشده‌اند.', 'Henüz dosyaya kaydedilmediler.'],

  'I reviewed this change for synchronization.': ['تغییر را برای همگام‌سازی بررسی کردم.', 'Değişikliği kontrol ettim.'],
  'Sync with conflict check': ['همگام‌سازی با بررسی تعارض', 'CRM’e aktar'],
  'If the record changed, prepare a fresh pack and compare your edit with the current version.': [
    'در تعارض، بسته تازه بگیرید و تغییر را با نسخه فعلی مقایسه کنید.',
    'Kayıt bu arada değiştiyse yeni bir dosya hazırlayın ve değişikliğinizi yeniden yazın.',
  ],
  'Show the current version': ['نمایش نسخهٔ فعلی', 'Son haline bak'],
  'Your change is in the CRM': ['تغییر شما در مدیریت مشتریان ثبت شد', 'Değişikliğiniz CRM’de'],

  'The connection is back. Sync what you have changed, or save it in the file.': [
    'اتصال برقرار شد. تغییرهایتان را همگام کنید یا در فایل ذخیره کنید.',
    'Bağlantı geldi. Değişikliklerinizi CRM’e aktarın veya dosyaya kaydedin.',
  ],
  'Open the CRM': ['باز کردن مدیریت مشتریان', 'CRM’i aç'],
})
