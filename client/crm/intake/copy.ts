import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Older responses': ['پاسخ‌های قدیمی‌تر', 'Daha eski yanıtlar'],
  Stage: ['مرحله', 'Aşama'],
  'Connect an original response to its reviewed customer and private case.': [
    'پاسخ اصلی را به مشتری بازبینی‌شده و پروندهٔ خصوصی‌اش متصل کنید.',
    'Özgün bir yanıtı incelenen müşterisine ve özel kaydına bağlayın.',
  ],
  'Find form': ['یافتن فرم', 'Form bul'],
  'No accessible form found. Create a form in the Forms application.': [
    'فرم در دسترسی پیدا نشد. در برنامهٔ فرم‌ها یک فرم بسازید.',
    'Erişebildiğiniz bir form bulunamadı. Formlar uygulamasında bir form oluşturun.',
  ],
  'More forms': ['فرم‌های بیشتر', 'Daha fazla form'],
  'Only those stand here that you may read.': [
    'فقط آن‌هایی اینجا می‌آید که اجازهٔ خواندنشان را دارید.',
    'Burada yalnızca okuyabildikleriniz yer alır.',
  ],
  'No responses yet.': ['هنوز پاسخی نیست.', 'Henüz yanıt yok.'],
  'More responses': ['پاسخ‌های بیشتر', 'Daha fazla yanıt'],
  Connected: ['متصل', 'Bağlı'],
  'Original response': ['پاسخ اصلی', 'Özgün yanıt'],
  'Open original in Forms': ['باز کردن اصل در فرم‌ها', 'Özgünü Formlar’da aç'],
  'This response was already reviewed and connected.': [
    'این پاسخ پیش‌تر بازبینی و متصل شده است.',
    'Bu yanıt zaten incelendi ve bağlandı.',
  ],
  'This response is gone, or no longer for you.': [
    'این پاسخ دیگر نیست یا برای شما نیست.',
    'Bu yanıt artık yok ya da size açık değil.',
  ],
  'Review customer and case connection': ['بازبینی اتصال مشتری و پرونده', 'Müşteri ve kayıt bağlantısını incele'],
  'Connect response': ['اتصال پاسخ', 'Yanıtı bağla'],
  'What becomes of it': ['چه از آن می‌شود', 'Ne olacağı'],
  'It belongs to a record that is there': ['به پرونده‌ای موجود تعلق دارد', 'Var olan bir kayda ait'],
  Customer: ['مشتری', 'Müşteri'],
  'A new customer': ['مشتری جدید', 'Yeni bir müşteri'],
  'Somebody whom you know': ['کسی که می‌شناسید', 'Tanıdığınız biri'],
  Kind: ['نوع', 'Tür'],
  'Record title': ['عنوان پرونده', 'Kayıt başlığı'],
  Queue: ['صف', 'Kuyruk'],
  'Where they come from': ['از کجا آمده‌اند', 'Nereden geldikleri'],
  'Private note': ['یادداشت خصوصی', 'Özel not'],
  'All who see the record read this, also those who may not open the form.': [
    'همهٔ کسانی که پرونده را می‌بینند این را می‌خوانند، حتی اگر نتوانند فرم را باز کنند.',
    'Kaydı gören herkes bunu okur; formu açamayanlar da.',
  ],
  Campaign: ['کمپین', 'Kampanya'],
  'They have agreed themselves that this may be kept.': [
    'خودشان موافقت کرده‌اند که این نگه داشته شود.',
    'Bunun saklanmasını kendileri kabul etti.',
  ],
  'Without that, neither source nor campaign is kept.': [
    'بدون آن نه منشأ نگه داشته می‌شود و نه کمپین.',
    'Bu olmadan ne kaynak ne de kampanya saklanır.',
  ],
  'Consent absent; attribution unavailable': [
    'رضایت داده نشده؛ منشأ در دسترس نیست',
    'Onay yok; kaynak bilgisi kullanılamıyor',
  ],
  'Why are both right?': ['چرا هر دو درست‌اند؟', 'Neden ikisi de doğru?'],
  'I reviewed the original response, its customer, and where it goes.': [
    'پاسخ اصلی، مشتری آن و مقصدش را بازبینی کردم.',
    'Özgün yanıtı, müşterisini ve gideceği yeri inceledim.',
  ],
})
