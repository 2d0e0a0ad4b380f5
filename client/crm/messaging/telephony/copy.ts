import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Connections: ['اتصال‌ها', 'Bağlantılar'],
  'Without a case': ['بدون پرونده', 'Kayıtsız'],
  'Next calls': ['تماس‌های بعدی', 'Sonraki aramalar'],
  'Choose an original call': ['یک تماس اصلی را انتخاب کنید', 'Özgün bir arama seçin'],
  'Every call has its place.': ['هر تماس جای خود را دارد.', 'Her aramanın yeri belli.'],
  'No calls yet': ['هنوز تماسی نیست', 'Henüz arama yok'],
  'Calls stand here as soon as a telephone exchange is connected and tells of them.': [
    'همین که مرکز تلفنی وصل شود و از تماس‌ها خبر دهد، تماس‌ها اینجا می‌آیند.',
    'Bir telefon santrali bağlanıp aramaları bildirdiğinde aramalar burada görünür.',
  ],
  'The bridge says nothing any more. Calls may be missing since': [
    'پل دیگر چیزی نمی‌گوید. شاید برخی تماس‌ها نیامده باشند، از',
    'Köprüden ses gelmiyor. Şu andan beri aramalar eksik olabilir:',
  ],
  'Connection gap recorded. Call outcomes during the gap are unconfirmed.': [
    'وقفهٔ اتصال ثبت شد. نتیجهٔ تماس‌های این فاصله تأیید نشده است.',
    'Bağlantı kesintisi kaydedildi. Bu aradaki arama sonuçları doğrulanmadı.',
  ],
  'Unknown caller': ['تماس‌گیرندهٔ ناشناس', 'Bilinmeyen arayan'],
  Observed: ['زنگ می‌خورد', 'Çalıyor'],
  Ended: ['پایان‌یافته', 'Sona erdi'],

  Call: ['تماس', 'Arama'],
  'Back to calls': ['بازگشت به تماس‌ها', 'Aramalara dön'],
  'answered by {0}': ['{0} پاسخ داد', 'yanıtlayan: {0}'],
  'Call back': ['تماس دوباره', 'Geri ara'],
  'A stream gap or unobserved start leaves this call history incomplete.': [
    'به‌خاطر وقفه در دریافت یا دیده نشدن آغاز تماس، تاریخچهٔ این تماس کامل نیست.',
    'Veri akışındaki bir kesinti veya görülmeyen başlangıç nedeniyle bu aramanın geçmişi eksik.',
  ],
  'Open original follow-up Task': ['باز کردن تسک پیگیری اصلی', 'Özgün takip görevini aç'],
  'Create a native follow-up Task': ['ایجاد تسک پیگیری', 'Takip görevi oluştur'],
  'Choose another case': ['انتخاب پروندهٔ دیگر', 'Başka bir kayıt seç'],
  'Original call recording': ['ضبط اصلی تماس', 'Özgün arama kaydı'],
  'Malware scan has not been performed.': ['بررسی بدافزار انجام نشده است.', 'Kötü amaçlı yazılım taraması yapılmadı.'],
  'Download permitted recording': ['دانلود ضبط مجاز', 'İzin verilen kaydı indir'],
  'Recording is unavailable under your current access or policy.': [
    'با دسترسی یا سیاست کنونی شما، این ضبط در دسترس نیست.',
    'Kayıt, mevcut erişiminiz veya politikanız altında kullanılamıyor.',
  ],

  'Review caller and original case': ['بازبینی تماس‌گیرنده و پروندهٔ اصلی', 'Arayanı ve asıl kaydı inceleyin'],
  'Caller ID is unverified. Review the customer before association.': [
    'شمارهٔ تماس‌گیرنده تأییدنشده است. پیش از ارتباط، مشتری را بازبینی کنید.',
    'Arayan numarası doğrulanmadı. Bağlamadan önce müşteriyi inceleyin.',
  ],
  'The connection is disabled. Until it is enabled again, its calls stay as they are.': [
    'اتصال غیرفعال است. تا فعال شدن دوباره، تماس‌های آن همان‌طور می‌مانند.',
    'Bağlantı devre dışı. Yeniden etkinleştirilene kadar aramaları olduğu gibi kalır.',
  ],
  'Reviewed caller match': ['تماس‌گیرندهٔ بازبینی‌شده', 'İncelenen arayan eşleşmesi'],
  'Manual association': ['ارتباط دستی', 'Elle bağlama'],
  'Original case': ['پروندهٔ اصلی', 'Asıl kayıt'],
  'Choose a permitted case': ['یک پروندهٔ مجاز را انتخاب کنید', 'İzin verilen bir kayıt seçin'],
  'Search original cases': ['جست‌وجوی پرونده‌های اصلی', 'Asıl kayıtlarda ara'],
  'New ticket': ['درخواست تازه', 'Yeni talep'],
  'Reason for manual association': ['دلیل ارتباط دستی', 'Elle bağlama nedeni'],
  'I reviewed the original caller and this permitted customer case.': [
    'تماس‌گیرندهٔ اصلی و این پروندهٔ مجاز را بازبینی کردم.',
    'Asıl arayanı ve bu izinli müşteri kaydını inceledim.',
  ],
  'Associate reviewed call': ['ارتباط تماس بازبینی‌شده', 'İncelenen aramayı bağla'],

  'Call from case': ['تماس از پرونده', 'Kayıttan arama'],
  'The customer has no phone number.': ['مشتری شمارهٔ تلفن ندارد.', 'Müşterinin telefon numarası yok.'],
  'No permitted calling bridge and extension are configured for you.': [
    'پل تماس و داخلی مجازی برای شما تنظیم نشده است.',
    'Sizin için izin verilen bir arama köprüsü ve dahili numara ayarlanmamış.',
  ],
  'Place call': ['برقراری تماس', 'Ara'],
  'Older calls': ['تماس‌های قدیمی‌تر', 'Daha eski aramalar'],
  'Numbers on which nobody wants to be called are left out.': [
    'شماره‌هایی که نمی‌خواهند با آن‌ها تماس گرفته شود کنار گذاشته شده‌اند.',
    'Aranmak istenmeyen numaralar gösterilmiyor.',
  ],
  'Original customer phone': ['تلفن اصلی مشتری', 'Müşterinin asıl telefonu'],
  'Calling extension': ['داخلی تماس', 'Arama yapılan dahili'],
  'I reviewed the phone and extension; place this call.': [
    'تلفن و داخلی را بازبینی کردم؛ این تماس را برقرار کنید.',
    'Telefonu ve dahili numarayı inceledim; bu aramayı yap.',
  ],
  'The exchange is about to call you': ['مرکز تلفن به‌زودی به شما زنگ می‌زند', 'Santral birazdan sizi arayacak'],
  'Your telephone is ringing': ['تلفن شما زنگ می‌خورد', 'Telefonunuz çalıyor'],
  'The customer’s telephone is ringing': ['تلفن مشتری زنگ می‌خورد', 'Müşterinin telefonu çalıyor'],
  'You are connected': ['ارتباط برقرار است', 'Bağlandınız'],
  'The call is over': ['تماس پایان یافت', 'Arama bitti'],
  'Nobody was connected': ['ارتباطی برقرار نشد', 'Kimse bağlanmadı'],
  'Nobody knows what became of it': ['معلوم نیست تماس به کجا رسید', 'Ne olduğu bilinmiyor'],
  'Cancel queued call': ['لغو تماس در صف', 'Sıradaki aramayı iptal et'],
  'The result is uncertain. Review the original call on the PBX before another attempt.': [
    'نتیجه نامعلوم است. پیش از تلاش دوباره، تماس اصلی را در مرکز تلفن بازبینی کنید.',
    'Sonuç belirsiz. Yeniden denemeden önce asıl aramayı santralde inceleyin.',
  ],
  'After-call note': ['یادداشت پس از تماس', 'Arama sonrası not'],
  'I reviewed the outcome and note.': ['نتیجه و یادداشت را بازبینی کردم.', 'Sonucu ve notu inceledim.'],
  'Save after-call note': ['ذخیرهٔ یادداشت پس از تماس', 'Arama sonrası notu kaydet'],
  'You hang up on your own phone.': [
    'تماس را با تلفن خودتان پایان می‌دهید.',
    'Aramayı kendi telefonunuzdan bitirirsiniz.',
  ],

  'A bridge beside your Asterisk tells of its calls. Whoever runs it finds how in the README.': [
    'پلی در کنار Asterisk شما از تماس‌ها خبر می‌دهد. راهنمای آن برای اداره‌کننده در README است.',
    'Asterisk’inizin yanındaki bir köprü aramaları bildirir. Onu işleten kişi nasıl yapılacağını README’de bulur.',
  ],
  'No telephone exchange is connected yet.': ['هنوز مرکز تلفنی وصل نیست.', 'Henüz bağlı bir telefon santrali yok.'],
  'You belong to no connection. Whoever configures the CRM changes that.': [
    'شما در هیچ اتصالی نیستید. پیکربندی‌کنندهٔ مدیریت مشتریان این را تغییر می‌دهد.',
    'Hiçbir bağlantıda yer almıyorsunuz. Bunu CRM’i yapılandıran kişi değiştirir.',
  ],
  'Connect an Asterisk PBX bridge': ['اتصال پل مرکز تلفن Asterisk', 'Asterisk santral köprüsü bağla'],
  'Review original PBX configuration': ['بازبینی پیکربندی اصلی مرکز تلفن', 'Asıl santral yapılandırmasını inceleyin'],
  'Receiving original bridge observations': ['مشاهده‌های پل دریافت می‌شود', 'Köprü gözlemleri alınıyor'],
  'Waits for the first word of its bridge': ['در انتظار نخستین پیام پل', 'Köprünün ilk bildirimi bekleniyor'],
  'Last original sequence': ['آخرین شمارهٔ اصلی', 'Son asıl sıra numarası'],
  'Review PBX connection': ['بازبینی اتصال مرکز تلفن', 'Santral bağlantısını incele'],
  'Original connection ID for the PBX operator': [
    'شناسهٔ اصلی اتصال برای اپراتور مرکز تلفن',
    'Santral operatörü için asıl bağlantı kimliği',
  ],
  'PBX name': ['نام مرکز تلفن', 'Santral adı'],
  'Original bridge instance UUID': ['شناسهٔ UUID پل', 'Köprünün asıl UUID’si'],
  'The bridge says one when it starts without its settings.': [
    'اگر پل بدون تنظیماتش آغاز شود، یکی را می‌گوید.',
    'Köprü ayarları olmadan başlatıldığında bir tane söyler.',
  ],
  'Private bridge signing key': ['کلید خصوصی امضای پل', 'Köprünün özel imza anahtarı'],
  'Empty: as before.': ['خالی: مانند پیش.', 'Boş: önceki gibi.'],
  'At least 32 characters. Nobody can read it here later.': [
    'دست‌کم ۳۲ نویسه. بعداً کسی نمی‌تواند آن را اینجا بخواند.',
    'En az 32 karakter. Daha sonra burada kimse okuyamaz.',
  ],
  'Enable signed PBX observations': ['فعال‌سازی مشاهده‌های امضاشدهٔ مرکز تلفن', 'İmzalı santral gözlemlerini etkinleştir'],
  'Accept recordings under an approved recording policy': [
    'پذیرش ضبط‌ها بر پایهٔ سیاست تأییدشدهٔ ضبط',
    'Onaylı kayıt politikası kapsamında kayıtları kabul et',
  ],
  'Approved recording policy reference': ['مرجع سیاست تأییدشدهٔ ضبط', 'Onaylı kayıt politikası referansı'],
  'Recording visibility days': ['روزهای نمایش ضبط', 'Kaydın görünür olduğu gün sayısı'],
  'Each recording also needs original consent evidence. Visibility limits do not erase native originals or backups.': [
    'هر ضبط مدرک رضایت اصلی هم می‌خواهد. محدودیت نمایش، نسخه‌های اصلی یا پشتیبان را پاک نمی‌کند.',
    'Her kayıt için asıl onay kanıtı da gerekir. Görünürlük sınırı, asıl kayıtları veya yedekleri silmez.',
  ],
  'I reviewed this original PBX instance, agent access and recording policy.': [
    'این مرکز تلفن، دسترسی کارشناسان و سیاست ضبط را بازبینی کردم.',
    'Bu santrali, temsilci erişimini ve kayıt politikasını inceledim.',
  ],

  'Native extensions and reviewed calls from permitted cases.': [
    'داخلی‌های خودتان و تماس‌های بازبینی‌شده از پرونده‌های مجاز.',
    'Kendi dahili numaralarınız ve izinli kayıtlardan incelenmiş aramalar.',
  ],
  'Native PBX bridge settings': ['تنظیمات پل مرکز تلفن', 'Santral köprüsü ayarları'],
  Enabled: ['فعال', 'Etkin'],
  Disabled: ['غیرفعال', 'Kapalı'],
  'First configure the native PBX bridge.': [
    'نخست پل مرکز تلفن را پیکربندی کنید.',
    'Önce santral köprüsünü yapılandırın.',
  ],
  'Colleagues then call customers from their records, and their own telephone rings first.': [
    'سپس همکاران از پرونده با مشتری تماس می‌گیرند، و نخست تلفن خودشان زنگ می‌خورد.',
    'Ardından iş arkadaşlarınız müşterileri kayıtlarından arar; önce kendi telefonları çalar.',
  ],
  'The connection is disabled. Nobody calls through it.': [
    'اتصال غیرفعال است. کسی از راه آن تماس نمی‌گیرد.',
    'Bağlantı devre dışı. Kimse onun üzerinden arama yapmıyor.',
  ],
  'Enable reviewed click-to-call': ['فعال‌سازی تماس با یک کلیک', 'İncelenmiş tıkla-ara özelliğini etkinleştir'],
  'Approved PBX dialplan context': ['زمینهٔ تأییدشدهٔ dialplan مرکز تلفن', 'Onaylı santral dialplan bağlamı'],
  'Latin letters, digits, hyphens and underscores.': [
    'حروف لاتین، رقم، خط تیره و زیرخط.',
    'Latin harfleri, rakamlar, kısa çizgi ve alt çizgi.',
  ],
  'Ring timeout in seconds': ['مهلت زنگ به ثانیه', 'Saniye olarak çalma süresi'],
  'From 10 to 120 seconds.': ['از ۱۰ تا ۱۲۰ ثانیه.', '10 ile 120 saniye arasında.'],
  Extension: ['داخلی', 'Dahili'],
  'PJSIP extension: {0}': ['داخلی PJSIP: {0}', 'PJSIP dahili numarası: {0}'],
  'Remove colleague': ['حذف همکار', 'İş arkadaşını kaldır'],
  'Add calling colleague': ['افزودن همکار تماس‌گیرنده', 'Arama yapacak iş arkadaşı ekle'],
  'People who use the CRM': ['کاربران مدیریت مشتریان', 'CRM kullananlar'],
  'Live setup requires an approved dialplan and customer-leg events on the PBX. The bridge does not redial an uncertain call.':
    [
      'راه‌اندازی واقعی به dialplan تأییدشده و رویدادهای سمت مشتری در مرکز تلفن نیاز دارد. پل تماس نامعلوم را دوباره نمی‌گیرد.',
      'Canlı kurulum için onaylı bir dialplan ve santralde müşteri tarafı olayları gerekir. Köprü belirsiz bir aramayı yeniden yapmaz.',
    ],
  'I reviewed the extensions, dialplan and calling permission.': [
    'داخلی‌ها، dialplan و اجازهٔ تماس را بازبینی کردم.',
    'Dahili numaraları, dialplan’ı ve arama iznini inceledim.',
  ],
  'Save calling policy': ['ذخیرهٔ سیاست تماس', 'Arama politikasını kaydet'],
})
