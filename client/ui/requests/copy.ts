import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'No answer has come. What you have entered is still here.': [
    'پاسخی نرسید. آنچه وارد کرده‌اید هنوز اینجاست.',
    'Yanıt gelmedi. Girdikleriniz hâlâ burada.',
  ],
  'It has not arrived. Send it again, or cancel it to change something first.': [
    'نرسیده است. دوباره بفرستید، یا لغو کنید تا پیش از آن چیزی را تغییر دهید.',
    'Ulaşmadı. Yeniden gönderin ya da önce bir şey değiştirmek için iptal edin.',
  ],
  'Another window is still saving this. You can go on here in a moment.': [
    'پنجره‌ای دیگر هنوز در حال ذخیرهٔ همین است. کمی بعد می‌توانید اینجا ادامه دهید.',
    'Başka bir pencere bunu hâlâ kaydediyor. Birazdan burada devam edebilirsiniz.',
  ],
  'Generation and auditing are confirmed. Browser delivery cannot be confirmed. Review a new export to obtain a file.':
    [
      'فایل ساخته شد، اما معلوم نیست به مرورگر شما رسیده باشد. اگر نرسیده، دوباره خروجی بگیرید.',
      'Dosya hazırlandı, ama size ulaşıp ulaşmadığı bilinmiyor. Ulaşmadıysa yeniden dışa aktarın.',
    ],
  'Check original request': ['بررسی درخواست اصلی', 'Sonucunu kontrol et'],
  'Cancel uncommitted request': ['لغو درخواست ثبت‌نشده', 'İptal et'],
  'The original request is unconfirmed. Resolve it before saving again.': [
    'نتیجه درخواست اصلی هنوز قطعی نیست. پیش از ذخیره تازه، آن را بررسی کنید.',
    'Önceki kaydın sonucu belli değil. Önce onu kontrol edin veya iptal edin.',
  ],
  'The result is still unconfirmed. Check again or cancel the original request.': [
    'نتیجه هنوز تأیید نشده است. دوباره بررسی کنید یا درخواست اصلی را لغو کنید.',
    'Sonuç hâlâ belli değil. Yeniden kontrol edin ya da iptal edin.',
  ],
  'This is under way and cannot be cancelled any more. Check again in a moment.': [
    'این کار در حال انجام است و دیگر نمی‌توان آن را لغو کرد. کمی بعد دوباره بررسی کنید.',
    'Bu işlem sürüyor, artık iptal edilemez. Biraz sonra yeniden kontrol edin.',
  ],
  'The original request is confirmed': ['درخواست اصلی تأیید شد', 'Kaydedildi'],
  'The original request is cancelled': ['درخواست اصلی لغو شد', 'İptal edildi, hiçbir şey kaydedilmedi'],
  'Nobody can tell what came of the original request': ['نتیجهٔ درخواست اصلی معلوم نیست', 'Sonucu öğrenilemedi'],
  'Please look before you do it again.': ['پیش از تکرار، بررسی کنید.', 'Yeniden yapmadan önce lütfen bakın.'],
  'The request result is unconfirmed. Check your connection and the original request result before trying again.': [
    'نتیجه درخواست تأیید نشد. اتصال و نتیجه درخواست اصلی را پیش از تلاش دوباره بررسی کنید.',
    'Kaydedilip kaydedilmediği belli değil. Yeniden denemeden önce bağlantınızı ve sonucu kontrol edin.',
  ],
  'Close and keep draft': ['بستن و نگهداری پیش‌نویس', 'Kapat, taslak kalsın'],
  'Discard draft': ['دور انداختن پیش‌نویس', 'Taslağı sil'],
  'Somebody has changed this since you began. If you save, yours replaces it.': [
    'پس از شروع شما، کسی این را تغییر داده است. اگر ذخیره کنید، تغییر شما جای آن را می‌گیرد.',
    'Siz başladıktan sonra biri bunu değiştirdi. Kaydederseniz sizinki onun yerini alır.',
  ],
  'Use the current version': ['استفاده از نسخهٔ فعلی', 'Onunkini kullan'],
})
