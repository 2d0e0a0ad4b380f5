import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Classification suggestion': ['پیشنهاد دسته‌بندی', 'Sınıflandırma önerisi'],
  'Customer name': ['نام مشتری', 'Müşteri adı'],
  'Go on as an email': ['ادامه در ایمیل', 'E-posta olarak sürdür'],
  'Go on in the form': ['ادامه در فرم', 'Formda sürdür'],
  'Go on with it as a note': ['ادامه به‌صورت یادداشت', 'Not olarak sürdür'],
  'Make a task': ['ساخت تسک', 'Görev oluştur'],
  'Message draft': ['پیش‌نویس پیام', 'İleti taslağı'],
  'Next action suggestions': ['پیشنهاد اقدام‌های بعدی', 'Sonraki adım önerileri'],
  'Nothing of it is filled in.': ['هیچ‌کدام پر نشده است.', 'Hiçbiri doldurulmamış.'],
  'Original sources changed. Review again.': [
    'منبع‌های اصلی تغییر کرده‌اند. دوباره بازبینی کنید.',
    'Özgün kaynaklar değişti. Yeniden inceleyin.',
  ],
  'Private notes': ['یادداشت‌های خصوصی', 'Özel notlar'],
  'Record status': ['وضعیت پرونده', 'Kayıt durumu'],
  'Record title': ['عنوان پرونده', 'Kayıt başlığı'],
  'Select current original sources, review the processing scope and then review the suggestion. Applying an action is a separate native step.':
    [
      'منبع‌های اصلی کنونی را انتخاب کنید، دامنهٔ پردازش و سپس پیشنهاد را بازبینی کنید. انجام هر اقدام، گام جداگانه‌ای است.',
      'Güncel özgün kaynakları seçin, işleme kapsamını ve ardından öneriyi inceleyin. Bir eylemi uygulamak ayrı bir adımdır.',
    ],
  Replace: ['جایگزین شود', 'Değiştir'],
  'Replace the task that you have begun?': [
    'جای تسکی که آغاز کرده‌اید بیاید؟',
    'Başladığınız görevin yerine geçsin mi?',
  ],
  'Its title and its description have not been saved.': [
    'عنوان و توضیح آن ذخیره نشده است.',
    'Başlığı ve açıklaması kaydedilmedi.',
  ],
  'What stands here goes to {0}.': ['آنچه اینجاست به {0} می‌رود.', 'Burada yazanlar {0} hizmetine gider.'],
  'Send this, and ask': ['ارسال این‌ها و پرسیدن', 'Bunları gönder ve sor'],
  Suggestion: ['پیشنهاد', 'Öneri'],
  Summary: ['خلاصه', 'Özet'],
  'This leaves the CRM': ['این از مدیریت مشتریان بیرون می‌رود', 'Bunlar CRM’den çıkar'],
  'This needs a model on the server, and your permission to export data. All other work goes on without it.': [
    'این کار به مدلی روی سرور و اجازهٔ خروجی گرفتن شما نیاز دارد. کارهای دیگر بدون آن ادامه دارد.',
    'Bunun için sunucuda bir model ve veri dışa aktarma izniniz gerekir. Diğer işler onsuz sürer.',
  ],
  'What the model reads': ['آنچه مدل می‌خواند', 'Modelin okudukları'],
  'What you want': ['خواستهٔ شما', 'İsteğiniz'],
})
