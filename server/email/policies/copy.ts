import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Choose a period of up to 90 days, and write a subject and a message.': [
    'یک بازهٔ حداکثر ۹۰ روزه انتخاب کنید و موضوع و پیام را بنویسید.',
    'En çok 90 günlük bir süre seçin, konuyu ve metni yazın.',
  ],
  'This address is no longer verified. Verify it, and choose it again.': [
    'این نشانی دیگر تأییدشده نیست. تأییدش کنید و دوباره انتخابش کنید.',
    'Bu adresin doğrulama süresi doldu. Doğrulayıp yeniden seçin.',
  ],
  'This message cannot be released or used for training. You can discard it.': [
    'این پیام را نمی‌توان آزاد کرد یا برای آموزش به کار برد. می‌توانید حذفش کنید.',
    'Bu e-posta güvenli olmayabilir, bu yüzden yalnızca silinebilir.',
  ],
  'An email could not be forwarded to {0}': ['یک ایمیل به {0} هدایت نشد', 'Bir e-posta {0} adresine iletilemedi'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'New mail waits in quarantine': ['ایمیل تازه در قرنطینه منتظر است', 'Karantinada yeni e-posta bekliyor'],
  'Mail is no longer forwarded to {0}': ['ایمیل دیگر به {0} هدایت نمی‌شود', 'E-posta artık {0} adresine iletilmiyor'],
  'Its verification has expired, so new mail stays here. Verify the address, and choose it again.': [
    'مهلت تأیید آن گذشته است، پس ایمیل‌های تازه همین‌جا می‌مانند. نشانی را تأیید کنید و دوباره انتخابش کنید.',
    'Doğrulamasının süresi doldu; yeni e-postalar burada kalıyor. Adresi doğrulayıp yeniden seçin.',
  ],
  'You do not use that mailbox here, so new mail stays in this one.': [
    'شما از آن صندوق در اینجا استفاده نمی‌کنید، پس ایمیل‌های تازه در همین صندوق می‌مانند.',
    'O posta kutusunu burada kullanmıyorsunuz; yeni e-postalar bu kutuda kalıyor.',
  ],
})
