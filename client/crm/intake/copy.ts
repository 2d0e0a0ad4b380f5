import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Older responses': ['پاسخ‌های قدیمی‌تر', 'Daha eski yanıtlar'],
  Stage: ['مرحله', 'Aşama'],
  'Connect an original response to its reviewed customer and private case.': [
    'از پاسخ‌های فرم‌ها مشتری و پرونده بسازید.',
    'Form yanıtlarından müşteri, aday veya destek talebi oluşturun.',
  ],
  'Find form': ['جستجوی فرم', 'Form ara'],
  'No accessible form found. Create a form in the Forms application.': [
    'فرمی پیدا نشد. در بخش فرم‌ها یکی بسازید.',
    'Henüz form yok. Formlar uygulamasında bir tane oluşturun.',
  ],
  'More forms': ['فرم‌های بیشتر', 'Daha fazla form'],
  'Only those stand here that you may read.': [
    'فقط پاسخ‌هایی که به آن‌ها دسترسی دارید اینجا می‌آیند.',
    'Yalnızca okuyabildiğiniz yanıtlar görünür.',
  ],
  'No responses yet.': ['هنوز پاسخی نیست.', 'Henüz yanıt yok.'],
  'More responses': ['پاسخ‌های بیشتر', 'Daha fazla yanıt'],
  Connected: ['متصل', 'Bağlı'],
  'Original response': ['پاسخ', 'Yanıt'],
  'Open original in Forms': ['باز کردن در فرم‌ها', 'Formlar’da aç'],
  'This response was already reviewed and connected.': [
    'این پاسخ پیش‌تر به پرونده‌ای وصل شده است.',
    'Bu yanıt zaten bağlandı.',
  ],
  'This response is gone, or no longer for you.': [
    'این پاسخ دیگر نیست یا برای شما نیست.',
    'Bu yanıt silinmiş ya da size kapalı.',
  ],
  'Review customer and case connection': ['این پاسخ از کیست؟', 'Kime ait, ne yapılacak?'],
  'Connect response': ['اتصال پاسخ', 'Bağla'],
  'What becomes of it': ['با این پاسخ چه کنیم؟', 'Ne oluşturulsun'],
  'It belongs to a record that is there': ['به پرونده‌ای که داریم وصل شود', 'Var olan bir kayda bağla'],
  Customer: ['مشتری', 'Müşteri'],
  'A new customer': ['مشتری جدید', 'Yeni bir müşteri'],
  'Somebody whom you know': ['مشتری‌ای که داریم', 'Kayıtlı bir müşteri'],
  Kind: ['نوع', 'Tür'],
  'Record title': ['عنوان پرونده', 'Kayıt başlığı'],
  Queue: ['صف', 'Kuyruk'],
  'Where they come from': ['از کجا آمده‌اند', 'Nereden geldikleri'],
  'Private note': ['یادداشت خصوصی', 'Özel not'],
  'All who see the record read this, also those who may not open the form.': [
    'همهٔ کسانی که پرونده را می‌بینند این را می‌خوانند، حتی اگر نتوانند فرم را باز کنند.',
    'Bunu, formu açamasalar da kaydı görebilen herkes okur.',
  ],
  Campaign: ['کمپین', 'Kampanya'],
  'They have agreed themselves that this may be kept.': [
    'خودش موافقت کرده است که این نگه داشته شود.',
    'Bunun saklanmasına kendisi izin verdi.',
  ],
  'Without that, neither source nor campaign is kept.': [
    'بدون موافقت او معلوم نمی‌شود از کجا آمده است.',
    'İzin yoksa kaynak ve kampanya kaydedilmez.',
  ],
  'Consent absent; attribution unavailable': ['موافقت نکرده است', 'İzin yok, nereden geldiği kaydedilmedi'],
  'Why are both right?': ['چرا هر دو درست‌اند؟', 'Neden ikisi de doğru?'],
  'I have checked the response, its customer, and where it goes.': [
    'پاسخ، مشتری و پرونده درست است.',
    'Yanıtı, müşteriyi ve ne oluşacağını kontrol ettim.',
  ],
})
