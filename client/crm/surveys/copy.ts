import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Invited surveys': ['نظرسنجی‌های دعوت‌شده', 'Davet edildiğiniz anketler'],
  Expires: ['انقضا', 'Süre sonu'],
  'Thank you. Your answers have arrived.': ['سپاس. پاسخ‌های شما رسید.', 'Teşekkürler. Yanıtlarınız ulaştı.'],

  'Customer satisfaction and feedback': ['رضایت و بازخورد مشتری', 'Müşteri memnuniyeti ve geri bildirim'],
  'Invite to a survey': ['دعوت به نظرسنجی', 'Ankete davet et'],
  'The customer fills it in once, on a page of their own.': [
    'مشتری آن را یک بار در صفحهٔ خودش پر می‌کند.',
    'Müşteri bunu kendi sayfasında bir kez doldurur.',
  ],
  Invite: ['دعوت', 'Davet et'],
  Form: ['فرم', 'Form'],
  'Choose a form': ['انتخاب فرم', 'Form seçin'],
  'Joined customer account': ['حساب پیوستهٔ مشتری', 'Katılmış müşteri hesabı'],
  'Choose account': ['انتخاب حساب', 'Hesap seçin'],
  'Open for': ['مدت باز بودن', 'Açık kalma süresi'],
  '7 days': ['۷ روز', '7 gün'],
  '30 days': ['۳۰ روز', '30 gün'],
  'First publish a form with a rating, and without files or signatures.': [
    'ابتدا فرمی با امتیازدهی و بدون فایل یا امضا منتشر کنید.',
    'Önce puanlama içeren, dosya veya imza istemeyen bir form yayımlayın.',
  ],
  'Nobody who has joined permits service messages by email.': [
    'هیچ‌یک از پیوستگان پیام‌های خدمات با ایمیل را مجاز نکرده است.',
    'Katılanlardan hiçbiri e-postayla hizmet mesajlarına izin vermiyor.',
  ],
  'Mean rating': ['میانگین امتیاز', 'Ortalama puan'],
  'Response rate': ['نرخ پاسخ', 'Yanıt oranı'],
  'Current eligible invitations': ['دعوت‌های واجد شرایط کنونی', 'Geçerli uygun davetler'],
  'Original responses': ['پاسخ‌های اصلی', 'Asıl yanıtlar'],
  'Rated responses': ['پاسخ‌های دارای امتیاز', 'Puanlı yanıtlar'],
  'Valid ratings': ['امتیازهای معتبر', 'Geçerli puanlar'],
  Rating: ['امتیاز', 'Puan'],
  'Open the response': ['باز کردن پاسخ', 'Yanıtı aç'],
  'No answer yet': ['هنوز بی‌پاسخ', 'Henüz yanıt yok'],
})
