import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Chats: ['گفتگوها', 'Sohbetler'],
  'All channels': ['همهٔ کانال‌ها', 'Tüm kanallar'],
  Channel: ['کانال', 'Kanal'],
  Connections: ['اتصال‌ها', 'Bağlantılar'],
  Mine: ['مال من', 'Benim'],
  'Without a ticket': ['بدون درخواست', 'Talepsiz'],
  'Waiting for an answer': ['در انتظار پاسخ', 'Yanıt bekliyor'],
  'Answered today': ['پاسخ‌داده‌شدهٔ امروز', 'Bugün yanıtlanan'],
  Earlier: ['پیش‌تر', 'Daha önce'],
  Visitor: ['بازدیدکننده', 'Ziyaretçi'],
  'Older chats': ['گفتگوهای قدیمی‌تر', 'Daha eski sohbetler'],
  'Nobody has written yet': ['هنوز کسی ننوشته است', 'Henüz kimse yazmadı'],
  'Connect your website, WhatsApp, Telegram or Bale. Whoever writes there appears here.': [
    'وب‌سایت، واتس‌اپ، تلگرام یا بله را وصل کنید. هر که آنجا بنویسد اینجا دیده می‌شود.',
    'Web sitenizi, WhatsApp, Telegram veya Bale’yi bağlayın. Orada yazan herkes burada görünür.',
  ],
  'Whoever writes by a connection of yours appears here.': [
    'هر که از راه یکی از اتصال‌های شما بنویسد اینجا دیده می‌شود.',
    'Bağlantılarınızdan yazan herkes burada görünür.',
  ],
  'Add a connection': ['افزودن اتصال', 'Bağlantı ekle'],
  'Nothing fits these choices': ['چیزی با این انتخاب‌ها جور نیست', 'Bu seçimlere uyan bir şey yok'],
  'Choose a chat to read and answer it': [
    'برای خواندن و پاسخ، گفتگویی را انتخاب کنید',
    'Okumak ve yanıtlamak için bir sohbet seçin',
  ],
  'Back to chats': ['بازگشت به گفتگوها', 'Sohbetlere dön'],
  'Older messages': ['پیام‌های قدیمی‌تر', 'Daha eski mesajlar'],
  'Reply to visitor': ['پاسخ به بازدیدکننده', 'Ziyaretçiye yanıt'],
  'Reply to {0}': ['پاسخ به {0}', '{0} için yanıt'],
  'Send reply': ['ارسال پاسخ', 'Yanıtı gönder'],
  'This response asks the customer for information or a reply': [
    'این پاسخ از مشتری اطلاعات یا جواب می‌خواهد',
    'Bu yanıt müşteriden bilgi veya yanıt istiyor',
  ],
  'Service time pauses': ['زمان خدمت می‌ایستد', 'Hizmet süresi durur'],
  'Received by visitor client': ['در دستگاه بازدیدکننده دریافت شد', 'Ziyaretçinin cihazına ulaştı'],
  'Stored; visitor receipt pending': [
    'ذخیره شد؛ در انتظار دریافت بازدیدکننده',
    'Kaydedildi; ziyaretçinin alması bekleniyor',
  ],
  'This message may have arrived. Ask the customer before you write it again.': [
    'شاید این پیام رسیده باشد. پیش از آنکه دوباره بنویسید از مشتری بپرسید.',
    'Bu mesaj ulaşmış olabilir. Yeniden yazmadan önce müşteriye sorun.',
  ],
  'The message was not kept back': ['پیام نگه داشته نشد', 'Mesaj durdurulamadı'],
  'Cancel send': ['لغو ارسال', 'Gönderimi iptal et'],
  'File has not been scanned for malware.': [
    'این فایل برای بدافزار بررسی نشده است.',
    'Dosya kötü amaçlı yazılım için taranmadı.',
  ],
  'This file is unavailable.': ['این فایل در دسترس نیست.', 'Bu dosya kullanılamıyor.'],
  'Written at {0}': ['نوشته‌شده در {0}', 'Yazıldığı zaman: {0}'],
  'This chat is not there any more, or it belongs to other colleagues.': [
    'این گفتگو دیگر نیست یا از آنِ همکاران دیگر است.',
    'Bu sohbet artık yok veya başka iş arkadaşlarına ait.',
  ],
})
