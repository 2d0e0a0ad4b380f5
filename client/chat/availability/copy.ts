import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '{0} is focusing until {1}.': ['{0} تا {1} تمرکز می‌کند.', '{0}, saat {1} olana kadar odaklanıyor.'],
  '{0} is focusing.': ['{0} در حال تمرکز است.', '{0} odaklanıyor.'],
  '{0} is on leave.': ['{0} در مرخصی است.', '{0} izinde.'],
  'Returns {0}': ['بازگشت: {0}', 'Dönüş: {0}'],
  'Public reason: {0}': ['دلیل عمومی: {0}', 'Herkese açık neden: {0}'],
  "It's {0} for {1}.": ['ساعت نزد {1} {0} است.', '{1} için saat {0}.'],
  "It's outside {0}'s working hours.": ['اکنون خارج از ساعت کاری {0} است.', '{0} şu anda mesai saatleri dışında.'],
  'Your messages reach them all the same.': ['پیام‌های شما همچنان به او می‌رسد.', 'Mesajlarınız yine de ona ulaşır.'],
  'They will find your message afterwards.': ['پیام شما را پس از آن می‌بیند.', 'Mesajınızı daha sonra görecek.'],
  'Send afterwards': ['ارسال پس از تمرکز', 'Sonra gönder'],
  'The message was not kept for later.': ['پیام برای بعد نگه داشته نشد.', 'Mesaj sonrası için saklanmadı.'],
  'Notify anyway': ['با این حال خبر بده', 'Yine de bildir'],
  'Notify {0} anyway': ['با این حال به {0} خبر بده', '{0} yine de bilgilendirilsin'],
  'They wanted quiet. Do this only for what can not wait.': [
    'او سکوت خواسته است. این کار را فقط برای چیزی بکنید که نمی‌تواند منتظر بماند.',
    'Sessizlik istedi. Bunu yalnızca bekleyemeyecek şeyler için yapın.',
  ],
  'Send your message first. Then you can notify them of it.': [
    'نخست پیامتان را بفرستید. سپس می‌توانید از آن خبر دهید.',
    'Önce mesajınızı gönderin. Ardından onu bildirebilirsiniz.',
  ],
  Notify: ['خبر بده', 'Bildir'],
  'Why it can not wait': ['چرا نمی‌تواند منتظر بماند', 'Neden bekleyemez'],
  'Why it can not wait (optional)': ['چرا نمی‌تواند منتظر بماند (اختیاری)', 'Neden bekleyemez (isteğe bağlı)'],
  '{0} is being notified.': ['به {0} خبر داده می‌شود.', '{0} bilgilendiriliyor.'],
})
