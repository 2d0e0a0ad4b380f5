import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Send later': ['ارسال در زمانی دیگر', 'Daha sonra gönder'],
  Schedule: ['زمان‌بندی', 'Planla'],
  'Choose a future time.': ['زمانی در آینده انتخاب کنید.', 'Gelecekte bir zaman seçin.'],
  'It will be sent on {0}.': ['در {0} ارسال می‌شود.', '{0} tarihinde gönderilecek.'],
  'Scheduled messages': ['پیام‌های زمان‌بندی‌شده', 'Zamanlanmış mesajlar'],
  'Sent after their focus time': ['پس از تمرکز او فرستاده می‌شود', 'Odaklanma süresinden sonra gönderilir'],
  'Not sent': ['ارسال نشد', 'Gönderilmedi'],
  'Not sent in time': ['به‌موقع ارسال نشد', 'Zamanında gönderilemedi'],
  Attachment: ['پیوست', 'Ek'],
  'Send now': ['اکنون ارسال شود', 'Şimdi gönder'],
  'The message was not sent.': ['پیام ارسال نشد.', 'Mesaj gönderilemedi.'],
  'Do not send': ['ارسال نشود', 'Gönderme'],
  'The message was not taken back.': ['پیام پس گرفته نشد.', 'Mesaj geri alınmadı.'],
})
