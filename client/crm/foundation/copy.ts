import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  CRM: ['مدیریت مشتریان', 'CRM'],
  'Loading workspace…': ['در حال بارگذاری شرکت…', 'Çalışma alanı yükleniyor…'],
  'The conversation could not be opened.': ['گفتگو باز نشد.', 'Sohbet açılamadı.'],
  'Message the workspace owner': ['پیام به مالک ورکاسپیس', 'Çalışma alanı sahibine yaz'],

  'Checking current access…': ['در حال بررسی دسترسی فعلی…', 'Kontrol ediliyor…'],
  'Connection unavailable. Private data is hidden.': [
    'اتصال در دسترس نیست؛ اطلاعات خصوصی پنهان است.',
    'Bağlantı yok. Müşteri bilgileri gizlendi.',
  ],
  'The installed shell and static guidance can be read offline. New writes and sends require a connection.': [
    'پوسته نصب‌شده و راهنمای ثابت بدون اتصال قابل خواندن است. درخواست جدید یا ارسال بدون اتصال انجام نمی‌شود.',
    'Bağlantı gelene kadar hiçbir şey kaydedilemez veya gönderilemez.',
  ],
  'Original request references are retained. Check their results after reconnecting.': [
    'شناسه‌های اصلی درخواست حفظ می‌شود؛ پس از اتصال نتیجه را بررسی کنید.',
    'Yarım kalan işlemleriniz kaybolmaz. Bağlantı gelince sonuçlarına bakın.',
  ],
  'Check connection and access': ['بررسی اتصال و دسترسی', 'Yeniden dene'],

  Favorites: ['بخش‌های دلخواه', 'Favoriler', 'sections'],
  'Daily view and favorites': ['نمای روزانه و بخش‌های دلخواه', 'Günlük görünüm ve favoriler'],
  'Daily view': ['نمای روزانه', 'Günlük görünüm'],
  'This view arranges the sections you can currently access.': [
    'بخش‌هایی را که به آن‌ها دسترسی دارید اینجا بچینید.',
    'Bu görünüm, kullandığınız bölümleri sıralar.',
  ],
  View: ['نما', 'Görünüm', 'an arrangement'],
  'Up to 12 favorites': ['حداکثر ۱۲ علاقه‌مندی', 'En fazla 12 favori'],

  'Language and display': ['زبان و نمایش', 'Dil ve görünüm'],
  'Choose display conventions independently. Your original dates, amounts and currencies stay exact.': [
    'شیوهٔ نمایش را انتخاب کنید. خود تاریخ‌ها و مبلغ‌ها تغییر نمی‌کنند.',
    'Tarihlerin, sayıların ve tutarların nasıl görüneceğini seçin. Kayıtlı değerler değişmez.',
  ],
  'Interface language': ['زبان رابط', 'Dil'],
  'Formatting locale': ['قالب نمایش', 'Sayı ve tarih biçimi'],
  Digits: ['رقم‌ها', 'Rakamlar', 'as they are written'],
  'Display calendar': ['تقویم نمایش', 'Takvim'],
  'Display timezone': ['منطقه زمانی نمایش', 'Saat dilimi'],
  Clock: ['ساعت', 'Saat'],
  'Platform language': ['زبان برنامه', 'Ririda’nın dili'],
  English: ['انگلیسی', 'İngilizce'],
  Persian: ['فارسی', 'Farsça'],
  Turkish: ['ترکی', 'Türkçe'],
  'English (UK)': ['انگلیسی (بریتانیا)', 'İngilizce (Birleşik Krallık)'],
  'Persian (Iran)': ['فارسی (ایران)', 'Farsça (İran)'],
  'Turkish (Türkiye)': ['ترکی (ترکیه)', 'Türkçe (Türkiye)'],
  'Latin digits': ['رقم‌های لاتین', 'Latin rakamları'],
  'Persian digits': ['رقم‌های فارسی', 'Fars rakamları'],
  Gregorian: ['میلادی', 'Miladi'],
  'Persian calendar': ['تقویم ایرانی', 'İran takvimi'],
  '24 hour': ['۲۴ ساعته', '24 saat'],
  '12 hour': ['۱۲ ساعته', '12 saat'],
  'Display preview': ['پیش‌نمایش', 'Önizleme'],
  'Original date': ['تاریخ', 'Tarih'],
  'Original instant': ['زمان', 'Tarih ve saat'],
  'Exact amount': ['مبلغ', 'Tutar'],
  'Save display preferences': ['ذخیرهٔ تنظیمات نمایش', 'Kaydet'],
  'Disconnected use': ['کار بدون اینترنت', 'Bağlantı yokken'],
  'The installed shell and this guidance are available offline. Selected records can be exported as an encrypted, expiring pack below; all other customer data needs a fresh connection.':
    [
      'این صفحه بدون اینترنت هم باز می‌شود. پرونده‌هایی را که لازم دارید می‌توانید پایین همین صفحه در فایلی رمزدار ذخیره کنید که پس از مدتی باز نمی‌شود. بقیهٔ اطلاعات مشتریان به اینترنت نیاز دارد.',
      'Bağlantı yokken müşteri bilgileri görünmez. Gerekli kayıtları önceden aşağıdan şifreli bir dosyaya alabilirsiniz.',
    ],
  'No offline send, write or automatic retry is queued. Original request references remain available for checking after reconnecting.':
    [
      'بدون اینترنت چیزی فرستاده یا ثبت نمی‌شود. پس از اتصال می‌توانید ببینید درخواست‌های قبلی انجام شده است یا نه.',
      'Bağlantı yokken yazılanlar kendiliğinden gönderilmez. Yarım kalan işlemlerinize bağlantı gelince bakabilirsiniz.',
    ],
  'Unconfirmed requests': ['درخواست‌های در انتظار تأیید', 'Yarım kalan işlemler'],
  'Checking a receipt does not resend data. Cancellation stops an uncommitted request.': [
    'بررسی رسید، اطلاعات را دوباره ارسال نمی‌کند. لغو فقط درخواست ثبت‌نشده را متوقف می‌کند.',
    'Kontrol etmek hiçbir şeyi yeniden göndermez. Yalnızca henüz kaydedilmemiş bir işlem iptal edilebilir.',
  ],
  'Whoever configures the CRM changes this.': [
    'مدیر بخش مشتریان این را تغییر می‌دهد.',
    'Bunu CRM’i yöneten kişi değiştirir.',
  ],
})
