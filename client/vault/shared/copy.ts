import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Secure item': ['آیتم امن', 'Güvenli öğe'],
  'Unreadable folder': ['پوشهٔ ناخوانا', 'Okunamayan klasör'],
  'The master password is not right.': ['رمز اصلی درست نیست.', 'Ana parola doğru değil.'],
  'Invalid recovery key.': ['کلید بازیابی نامعتبر است.', 'Kurtarma anahtarı geçersiz.'],
  'Verify your recovery key again first.': [
    'ابتدا کلید بازیابی را دوباره بررسی کنید.',
    'Önce kurtarma anahtarınızı yeniden doğrulayın.',
  ],
  'Select a workspace first.': ['ابتدا یک ورکاسپیس را انتخاب کنید.', 'Önce bir çalışma alanı seçin.'],
  'Vault is locked': ['گاوصندوق قفل است', 'Kasa kilitli'],
})
