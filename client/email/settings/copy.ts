import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Reading email': ['خواندن ایمیل', 'E-posta okuma'],
  'Writing email': ['نوشتن ایمیل', 'E-posta yazma'],
  'Your choices apply at once, in all mailboxes of this workspace.': [
    'انتخاب‌های شما بی‌درنگ در همهٔ صندوق‌های این ورکاسپیس اعمال می‌شود.',
    'Seçimleriniz bu çalışma alanının tüm posta kutularında hemen geçerli olur.',
  ],
  'External images': ['تصویرهای بیرونی', 'Dış görseller'],
  'Ask for each message': ['پرسش برای هر پیام', 'Her e-postada sor'],
  'Never load them': ['هرگز بارگذاری نشود', 'Hiç yükleme'],
  'Their sender learns from them that you have read the message.': [
    'فرستنده از روی آن‌ها می‌فهمد که پیام را خوانده‌اید.',
    'Gönderen, e-postayı okuduğunuzu bunlardan anlar.',
  ],
  'Message list': ['فهرست پیام‌ها', 'E-posta listesi'],
  Comfortable: ['با فاصله', 'Rahat'],
  Compact: ['فشرده', 'Sıkışık'],
  'Mark messages as read when I open them': [
    'با باز کردن پیام، خوانده‌شده علامت بخورد',
    'Açtığım e-postaları okundu olarak işaretle',
  ],
  'First answer': ['پاسخ نخست', 'Öndeki yanıt düğmesi'],
  Reply: ['پاسخ', 'Yanıtla', 'to answer'],
  'Reply-All': ['پاسخ به همه', 'Tümünü yanıtla'],
  'Time to undo sending': ['مهلت بازگرداندن ارسال', 'Göndermeyi geri alma süresi'],
  '{0} seconds': ['{0} ثانیه', '{0} saniye'],
  'No delay': ['بدون تأخیر', 'Gecikme yok'],
  'Your choice was not saved': ['انتخاب شما ذخیره نشد', 'Seçiminiz kaydedilmedi'],
})
