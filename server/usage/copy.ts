import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'News about the service of Ririda': ['خبری دربارهٔ سرویس ریریدا', 'Ririda hizmetiyle ilgili haber'],
  'The disturbance of Ririda is over': ['اختلال ریریدا برطرف شد', 'Ririda’daki sorun giderildi'],
  'The provider does not know this account. Please check what you have entered.': [
    'ارائه‌دهنده این حساب را نمی‌شناسد. لطفاً آنچه وارد کرده‌اید را بررسی کنید.',
    'Sağlayıcı bu hesabı tanımıyor. Lütfen girdiklerinizi kontrol edin.',
  ],
  'Choose one of the sender lines of your account.': [
    'یکی از خطوط ارسال حساب خود را انتخاب کنید.',
    'Hesabınızın gönderici hatlarından birini seçin.',
  ],
  'Only verified members of the workspace can be chosen.': [
    'فقط اعضای تأییدشدهٔ ورکاسپیس را می‌توان انتخاب کرد.',
    'Yalnızca çalışma alanının doğrulanmış üyeleri seçilebilir.',
  ],
})
