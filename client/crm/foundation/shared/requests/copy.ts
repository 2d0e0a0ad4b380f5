import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'The request result is unconfirmed. Check your connection and the original request result before trying again.': [
    'نتیجه درخواست تأیید نشد. اتصال و نتیجه درخواست اصلی را پیش از تلاش دوباره بررسی کنید.',
    'İsteğin sonucu doğrulanmadı. Yeniden denemeden önce bağlantınızı ve asıl isteğin sonucunu kontrol edin.',
  ],
  'Close and keep draft': ['بستن و نگهداری پیش‌نویس', 'Kapat ve taslağı sakla'],
  'Discard draft': ['دور انداختن پیش‌نویس', 'Taslağı at'],
  'Somebody has changed this since you began. If you save, yours replaces it.': [
    'پس از شروع شما، کسی این را تغییر داده است. اگر ذخیره کنید، تغییر شما جای آن را می‌گیرد.',
    'Siz başladıktan sonra biri bunu değiştirdi. Kaydederseniz sizinki onun yerini alır.',
  ],
  'Use the current version': ['استفاده از نسخهٔ فعلی', 'Güncel sürümü kullan'],
  'Unconfirmed requests': ['درخواست‌های در انتظار تأیید', 'Doğrulanmamış istekler'],
  'Checking a receipt does not resend data. Cancellation stops an uncommitted request.': [
    'بررسی رسید، اطلاعات را دوباره ارسال نمی‌کند. لغو فقط درخواست ثبت‌نشده را متوقف می‌کند.',
    'Kontrol etmek verileri yeniden göndermez. İptal yalnızca kaydedilmemiş isteği durdurur.',
  ],
})
