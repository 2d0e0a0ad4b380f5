import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  CRM: ['مدیریت مشتریان', 'CRM'],
  'Loading workspace…': ['در حال بارگذاری شرکت…', 'Çalışma alanı yükleniyor…'],
  'The conversation could not be opened.': ['گفتگو باز نشد.', 'Sohbet açılamadı.'],
  'Message the workspace owner': ['پیام به مالک ورکاسپیس', 'Çalışma alanı sahibine yaz'],

  'Correct this number first.': ['ابتدا این عدد را درست کنید.', 'Önce bu sayıyı düzeltin.'],
  'Checking current access…': ['در حال بررسی دسترسی فعلی…', 'Geçerli erişim denetleniyor…'],
  'Connection unavailable. Private data is hidden.': [
    'اتصال در دسترس نیست؛ اطلاعات خصوصی پنهان است.',
    'Bağlantı yok. Özel veriler gizlendi.',
  ],
  'The installed shell and static guidance can be read offline. New writes and sends require a connection.': [
    'پوسته نصب‌شده و راهنمای ثابت بدون اتصال قابل خواندن است. درخواست جدید یا ارسال بدون اتصال انجام نمی‌شود.',
    'Yüklü uygulama ve sabit rehberler çevrimdışı okunabilir. Yeni kayıt ve gönderimler için bağlantı gerekir.',
  ],
  'Original request references are retained. Check their results after reconnecting.': [
    'شناسه‌های اصلی درخواست حفظ می‌شود؛ پس از اتصال نتیجه را بررسی کنید.',
    'Asıl istek başvuruları saklanır. Yeniden bağlandıktan sonra sonuçlarını denetleyin.',
  ],
  'Check connection and access': ['بررسی اتصال و دسترسی', 'Bağlantıyı ve erişimi denetle'],

  Favorites: ['علاقه‌مندی‌ها', 'Favoriler', 'sections'],
  'Daily view and favorites': ['نمای روزانه و علاقه‌مندی‌ها', 'Günlük görünüm ve favoriler'],
  'Daily view': ['نمای روزانه', 'Günlük görünüm'],
  'This view arranges the sections you can currently access.': [
    'این نما بخش‌هایی را می‌چیند که اکنون به آن‌ها دسترسی دارید.',
    'Bu görünüm, şu anda erişebildiğiniz bölümleri düzenler.',
  ],
  View: ['نما', 'Görünüm', 'an arrangement'],
  'Up to 12 favorites': ['حداکثر ۱۲ علاقه‌مندی', 'En fazla 12 favori'],

  'Language and display': ['زبان و نمایش', 'Dil ve görünüm'],
  'Choose display conventions independently. Your original dates, amounts and currencies stay exact.': [
    'شیوهٔ نمایش را جداگانه انتخاب کنید. تاریخ‌ها، مبلغ‌ها و ارزهای اصلی بدون تغییر می‌مانند.',
    'Görünüm kurallarını ayrı ayrı seçin. Asıl tarihler, tutarlar ve para birimleri aynen kalır.',
  ],
  'Interface language': ['زبان رابط', 'Arayüz dili'],
  'Formatting locale': ['قالب نمایش', 'Biçimlendirme yereli'],
  Digits: ['رقم‌ها', 'Rakamlar', 'as they are written'],
  'Display calendar': ['تقویم نمایش', 'Görünen takvim'],
  'Display timezone': ['منطقه زمانی نمایش', 'Görünen saat dilimi'],
  Clock: ['ساعت', 'Saat'],
  'Platform language': ['زبان پلتفرم', 'Platform dili'],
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
  'Display preview': ['پیش‌نمایش', 'Görünüm önizlemesi'],
  'Original date': ['تاریخ اصلی', 'Asıl tarih'],
  'Original instant': ['زمان اصلی', 'Asıl an'],
  'Exact amount': ['مبلغ دقیق', 'Kesin tutar'],
  'Save display preferences': ['ذخیرهٔ تنظیمات نمایش', 'Görünüm tercihlerini kaydet'],
  'Disconnected use': ['استفاده بدون اتصال', 'Bağlantısız kullanım'],
  'The installed shell and this guidance are available offline. Selected records can be exported as an encrypted, expiring pack below; all other customer data needs a fresh connection.':
    [
      'پوستهٔ نصب‌شده و این راهنما بدون اتصال در دسترس است. پرونده‌های انتخابی را می‌توان در بسته‌ای رمزگذاری‌شده و مهلت‌دار از پایین همین صفحه ذخیره کرد؛ دیگر اطلاعات مشتریان به اتصال تازه نیاز دارد.',
      'Yüklü uygulama ve bu rehber çevrimdışı kullanılabilir. Seçilen kayıtlar aşağıdan şifreli ve süreli bir paket olarak alınabilir; diğer tüm müşteri verileri yeni bir bağlantı ister.',
    ],
  'No offline send, write or automatic retry is queued. Original request references remain available for checking after reconnecting.':
    [
      'هیچ ارسال، ثبت یا تلاش خودکاری برای زمان بدون اتصال در صف نمی‌ماند. شناسه‌های اصلی درخواست پس از اتصال برای بررسی در دسترس است.',
      'Çevrimdışı gönderim, kayıt veya otomatik yeniden deneme sıraya alınmaz. Asıl istek başvuruları yeniden bağlandıktan sonra denetlenebilir.',
    ],
  'Unconfirmed requests': ['درخواست‌های در انتظار تأیید', 'Doğrulanmamış istekler'],
  'Checking a receipt does not resend data. Cancellation stops an uncommitted request.': [
    'بررسی رسید، اطلاعات را دوباره ارسال نمی‌کند. لغو فقط درخواست ثبت‌نشده را متوقف می‌کند.',
    'Kontrol etmek verileri yeniden göndermez. İptal yalnızca kaydedilmemiş isteği durdurur.',
  ],
  'Whoever configures the CRM changes this.': [
    'کسی که مدیریت مشتریان را پیکربندی می‌کند این را تغییر می‌دهد.',
    'Bunu CRM’i yapılandıran kişi değiştirir.',
  ],
})
