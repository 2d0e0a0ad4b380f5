import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Classification suggestion': ['پیشنهاد دسته‌بندی', 'Hangi türden olduğu'],
  'Customer name': ['نام مشتری', 'Müşteri adı'],
  'Go on as an email': ['ادامه در ایمیل', 'E-posta olarak yaz'],
  'Go on in the form': ['ادامه در فرم', 'Formda devam et'],
  'Go on with it as a note': ['ادامه به‌صورت یادداشت', 'Not olarak yaz'],
  'Make a task': ['ساخت تسک', 'Görev oluştur'],
  'Message draft': ['پیش‌نویس پیام', 'Mesaj taslağı'],
  'Next action suggestions': ['پیشنهاد کار بعدی', 'Sırada ne yapmalı'],
  'Nothing of it is filled in.': ['هیچ‌کدام پر نشده است.', 'Hiçbiri dolu değil.'],
  'Original sources changed. Review again.': [
    'در این میان چیزی تغییر کرده است. دوباره بررسی کنید.',
    'Bilgiler bu arada değişti. Yeniden bakın.',
  ],
  'Private notes': ['یادداشت‌های خصوصی', 'Özel notlar'],
  'Record status': ['وضعیت پرونده', 'Kayıt durumu'],
  'Record title': ['عنوان پرونده', 'Kayıt başlığı'],
  'Select current original sources, review the processing scope and then review the suggestion. Applying an action is a separate native step.':
    [
      'بگویید مدل چه چیزهایی را بخواند، سپس پیشنهاد آن را ببینید. تا خودتان نخواهید چیزی انجام نمی‌شود.',
      'Neyin okunacağını seçin, yapay zekâya sorun, sonra öneriye bakın. Siz istemeden hiçbir şey yapılmaz.',
    ],
  Replace: ['جایگزین شود', 'Değiştir'],
  'Replace the task that you have begun?': [
    'تسکی که شروع کرده‌اید کنار برود؟',
    'Başladığınız görevin yerine geçsin mi?',
  ],
  'Its title and its description have not been saved.': [
    'عنوان و توضیح آن ذخیره نشده است.',
    'Başlığı ve açıklaması henüz kaydedilmedi.',
  ],
  'What stands here goes to {0}.': ['آنچه اینجاست به {0} می‌رود.', 'Burada yazanlar {0} hizmetine gider.'],
  'Send this, and ask': ['ارسال این‌ها و پرسیدن', 'Bunları gönder ve sor'],
  Suggestion: ['پیشنهاد', 'Öneri'],
  Summary: ['خلاصه', 'Özet'],
  'This leaves the CRM': ['آنچه به بیرون فرستاده می‌شود', 'CRM’den çıkan bilgiler'],
  'This needs a model on the server, and your permission to export data. All other work goes on without it.': [
    'برای این کار، مدل هوش مصنوعی روی سرور و اجازهٔ خروجی گرفتن لازم است. کارهای دیگر بدون آن انجام می‌شود.',
    'Bunun için sunucuda yapay zekâ açık olmalı ve veri dışa aktarma izniniz bulunmalı. Diğer her şey onsuz da çalışır.',
  ],
  'What the model reads': ['آنچه مدل می‌خواند', 'Yapay zekâ neleri okusun'],
  'What you want': ['خواستهٔ شما', 'Ne istiyorsunuz?'],
})
