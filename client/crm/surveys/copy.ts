import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Invited surveys': ['نظرسنجی‌ها', 'Anketler'],
  Expires: ['انقضا', 'Bitiş'],
  'Thank you. Your answers have arrived.': ['سپاس. پاسخ‌های شما رسید.', 'Teşekkürler. Yanıtlarınız ulaştı.'],

  'Customer satisfaction and feedback': ['رضایت و بازخورد مشتری', 'Müşteri memnuniyeti'],
  'Invite to a survey': ['دعوت به نظرسنجی', 'Ankete davet et'],
  'The customer fills it in once, on a page of their own.': [
    'مشتری آن را یک بار در صفحهٔ خودش پر می‌کند.',
    'Müşteri bunu kendi sayfasında bir kez doldurur.',
  ],
  Invite: ['دعوت', 'Davet et'],
  Form: ['فرم', 'Form'],
  'Choose a form': ['انتخاب فرم', 'Form seçin'],
  'Joined customer account': ['حساب مشتری', 'Müşterinin hesabı'],
  'Choose account': ['انتخاب حساب', 'Hesap seçin'],
  'Open for': ['تا کی باز باشد', 'Ne kadar açık kalsın'],
  '7 days': ['۷ روز', '7 gün'],
  '30 days': ['۳۰ روز', '30 gün'],
  'First publish a form with a rating, and without files or signatures.': [
    'ابتدا فرمی با امتیازدهی و بدون فایل یا امضا منتشر کنید.',
    'Önce, puan sorusu olan ve dosya veya imza istemeyen bir form yayımlayın.',
  ],
  'Nobody who has joined permits service messages by email.': [
    'هیچ‌یک از حساب‌های این مشتری با دریافت ایمیل خدمات موافقت نکرده است.',
    'Bu müşteriden kimse e-posta almaya izin vermemiş.',
  ],
  'If they do, {0}, who looks after the customer, can record it.': [
    'اگر موافق است، {0} که مسئول این مشتری است می‌تواند آن را ثبت کند.',
    'İzin veriyorsa bunu müşteriyle ilgilenen {0} kaydedebilir.',
  ],
  'Mean rating': ['میانگین امتیاز', 'Ortalama puan'],
  'Response rate': ['درصد پاسخ‌دهی', 'Yanıt oranı'],
  'Current eligible invitations': ['دعوت‌ها', 'Gönderilen anketler'],
  'Original responses': ['پاسخ‌ها', 'Yanıtlar'],
  'Rated responses': ['پاسخ‌های دارای امتیاز', 'Puan verenler'],
  'Valid ratings': ['امتیازها', 'Verilen puanlar'],
  Rating: ['امتیاز', 'Puan'],
  'Open the response': ['باز کردن پاسخ', 'Yanıtı aç'],
  'No answer yet': ['هنوز بی‌پاسخ', 'Henüz yanıt yok'],
})
