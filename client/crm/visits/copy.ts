import { defineCopy } from '#client/core/text/defineCopy.ts'

const failed = [
  'دفتر باز نشد؛ رمز، حساب، فضای کاری و مهلت را بررسی کنید.',
  'Günlük açılamadı; şifreyi, hesabı, çalışma alanını ve süreyi denetleyin.',
] as const

export const { useText } = defineCopy({
  'Add journal entry': ['افزودن به دفتر', 'Günlüğe ekle'],
  'After reconnecting, choose the current record and list and review each entry. Conflicts require a fresh review. Unknown results use the original request; no background synchronization runs.':
    [
      'پس از اتصال دوباره، پرونده و لیست کنونی را انتخاب و هر مورد را بررسی کنید. تعارض‌ها بررسی تازه می‌خواهند. نتیجه‌های نامعلوم با درخواست اصلی پیگیری می‌شوند؛ هیچ همگام‌سازی پس‌زمینه‌ای اجرا نمی‌شود.',
      'Yeniden bağlandıktan sonra güncel kaydı ve listeyi seçip her girişi inceleyin. Çakışmalar yeni bir inceleme gerektirir. Belirsiz sonuçlar özgün istekle izlenir; arka planda eşitleme yapılmaz.',
    ],
  'Capture your own visit notes offline. Save an encrypted file before leaving. Files expire after 24 hours and open only for this account and workspace. Customer records are not cached.':
    [
      'یادداشت بازدیدهای خود را آفلاین بنویسید. پیش از ترک، فایل رمزگذاری‌شده را ذخیره کنید. فایل‌ها پس از ۲۴ ساعت منقضی می‌شوند و تنها برای همین حساب و ورکاسپیس باز می‌شوند. پروندهٔ مشتریان نگه داشته نمی‌شود.',
      'Ziyaret notlarınızı çevrimdışı yazın. Ayrılmadan önce şifreli bir dosya kaydedin. Dosyalar 24 saat sonra sona erer ve yalnızca bu hesap ve çalışma alanında açılır. Müşteri kayıtları saklanmaz.',
    ],
  'File passphrase, at least 16 characters': ['رمز پرونده، دست‌کم ۱۶ نویسه', 'Dosya şifresi, en az 16 karakter'],
  'Invalid, expired or foreign visit journal': failed,
  'Journal exceeds file limit': failed,
  'Open encrypted journal': ['باز کردن دفتر رمزگذاری‌شده', 'Şifreli günlüğü aç'],
  'Private visit journal': ['دفتر خصوصی بازدید', 'Özel ziyaret günlüğü'],
  'Protecting journal…': ['در حال حفاظت از دفتر…', 'Günlük korunuyor…'],
  'Review current sources online': ['بازبینی آنلاین با داده‌های کنونی', 'Güncel kaynaklarla çevrimiçi incele'],
  'Remove local entry': ['حذف مورد از این دستگاه', 'Yerel girişi kaldır'],
  'Save encrypted journal': ['ذخیرهٔ دفتر رمزگذاری‌شده', 'Şifreli günlüğü kaydet'],
  'The journal has closed: you turned to another window.': [
    'دفتر بسته شد: به پنجرهٔ دیگری رفتید.',
    'Günlük kapandı: başka bir pencereye geçtiniz.',
  ],
  'Use a passphrase of at least 16 characters': failed,
  'Your notes': ['یادداشت‌های شما', 'Notlarınız'],
  'Your visit title': ['عنوان بازدید شما', 'Ziyaretinizin başlığı'],
})
