import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Check original request': ['بررسی درخواست اصلی', 'Asıl isteği denetle'],
  'Cancel uncommitted request': ['لغو درخواست ثبت‌نشده', 'Kaydedilmemiş isteği iptal et'],
  'The original request is unconfirmed. Resolve it before saving again.': [
    'نتیجه درخواست اصلی هنوز قطعی نیست. پیش از ذخیره تازه، آن را بررسی کنید.',
    'Asıl istek doğrulanmadı. Yeniden kaydetmeden önce sonuçlandırın.',
  ],
  'The result is still unconfirmed. Check again or cancel the original request.': [
    'نتیجه هنوز تأیید نشده است. دوباره بررسی کنید یا درخواست اصلی را لغو کنید.',
    'Sonuç hâlâ doğrulanmadı. Yeniden denetleyin ya da asıl isteği iptal edin.',
  ],
  'This is under way and cannot be cancelled any more. Check again in a moment.': [
    'این کار در حال انجام است و دیگر نمی‌توان آن را لغو کرد. کمی بعد دوباره بررسی کنید.',
    'Bu işlem sürüyor ve artık iptal edilemez. Biraz sonra yeniden denetleyin.',
  ],
  'The original request is confirmed': ['درخواست اصلی تأیید شد', 'Asıl istek doğrulandı'],
  'The original request is cancelled': ['درخواست اصلی لغو شد', 'Asıl istek iptal edildi'],
  'Nobody can tell what came of the original request': [
    'نتیجهٔ درخواست اصلی معلوم نیست',
    'Asıl isteğin sonucu bilinmiyor',
  ],
  'Please look before you do it again.': ['پیش از تکرار، بررسی کنید.', 'Yinelemeden önce lütfen kontrol edin.'],
})
