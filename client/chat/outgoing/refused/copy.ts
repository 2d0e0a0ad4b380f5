import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Your message was not sent': ['پیام شما ارسال نشد', 'Mesajınız gönderilmedi'],
  Show: ['نمایش', 'Göster'],
  'Not sent': ['ارسال نشد', 'Gönderilmedi'],
  'Send now': ['اکنون ارسال شود', 'Şimdi gönder'],
  'No permission to send': ['اجازهٔ ارسال ندارید', 'Gönderme izniniz yok'],
  'Only kept until you close or reload this tab.': [
    'فقط تا وقتی این زبانه را نبسته یا تازه نکرده‌اید نگه داشته می‌شود.',
    'Yalnızca bu sekmeyi kapatana ya da yenileyene kadar saklanır.',
  ],
  'Could not copy': ['کپی نشد', 'Kopyalanamadı'],
  'Edit copy': ['ویرایش نسخهٔ کپی', 'Kopyayı düzenle'],
})
