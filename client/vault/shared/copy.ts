/*
 * Holds the texts of the shared vault code in Persian and Turkish, looked up by their English
 * wording. `useText` serves components, and `textIn` serves plain functions such as
 * `findVaultLoss`.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key has to match the text in the calling code letter for letter, and each pair keeps the order
 * Persian, Turkish. `{0}` must stay in both translations: with a count of 3, `findVaultLoss` has
 * it filled with 3. The sentence about another key is also the message of an error in
 * `openItemKeys`, so the two change together.
 */
export const { useText, textIn } = defineCopy({
  'Secure item': ['آیتم امن', 'Güvenli öğe'],
  'Unreadable folder': ['پوشهٔ ناخوانا', 'Okunamayan klasör'],
  'The master password is not right.': ['رمز اصلی درست نیست.', 'Ana şifre doğru değil.'],
  'Invalid recovery key.': ['کلید بازیابی نامعتبر است.', 'Kurtarma anahtarı geçersiz.'],
  'Verify your recovery key again first.': [
    'ابتدا کلید بازیابی را دوباره بررسی کنید.',
    'Önce kurtarma anahtarınızı yeniden doğrulayın.',
  ],
  'Select a workspace first.': ['ابتدا یک ورکاسپیس را انتخاب کنید.', 'Önce bir çalışma alanı seçin.'],
  'The server names another key for this item than before. Nothing was sent, so that nobody can read along.': [
    'سرور برای این آیتم کلیدی غیر از کلید پیشین معرفی می‌کند. چیزی فرستاده نشد تا کسی نتواند پنهانی بخواند.',
    'Sunucu bu öğe için öncekinden farklı bir anahtar bildiriyor. Kimse gizlice okuyamasın diye hiçbir şey gönderilmedi.',
  ],
  'It could not be found out whether company items of the vault are lost with them.': [
    'معلوم نشد آیا با این کار آیتم‌های سازمانی گاوصندوق از دست می‌روند یا نه.',
    'Bununla kasadaki şirket öğelerinin kaybolup kaybolmayacağı öğrenilemedi.',
  ],
  'Company items of the vault that only they can open: {0}. Ask them to share these with somebody first.': [
    'آیتم‌های سازمانی گاوصندوق که از آن پس کسی نمی‌تواند باز کند: {0}. ابتدا بخواهید آن‌ها با کسی به اشتراک گذاشته شوند.',
    'Kasada bundan sonra kimsenin açamayacağı şirket öğeleri: {0}. Önce bunların biriyle paylaşılmasını isteyin.',
  ],
  'Vault is locked': ['گاوصندوق قفل است', 'Kasa kilitli'],
})
