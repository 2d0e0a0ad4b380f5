/*
 * Holds the Persian and Turkish wording for the step-up screens, under the English text as key.
 * Components read it through useText while they render; textIn serves code that runs outside
 * rendering, such as the sending of a code.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Persian comes first in each pair and Turkish second. A key has to match the text given to t
 * letter for letter, so a change of wording has to be made in both places; the cancellation text
 * is also the message of the error in repeatAfterStepUp. {0} must stay in each translation, as it
 * marks where the destination or the seconds go.
 */
export const { useText, textIn } = defineCopy({
  'Verify it is you': ['تأیید کنید که خودتان هستید', 'Siz olduğunuzu doğrulayın'],
  'Verify a fresh code to authorize this sensitive change.': [
    'برای انجام این تغییر حساس، یک کد تازه تأیید کنید.',
    'Bu değişiklik için size gönderilen yeni kodu girin.',
  ],
  'Verification code': ['کد تأیید', 'Doğrulama kodu'],
  'Verify and continue': ['تأیید و ادامه', 'Doğrula ve devam et'],
  'Could not start verification.': ['تأیید هویت آغاز نشد.', 'Doğrulama başlatılamadı.'],
  'The code has six digits.': ['کد شش رقم دارد.', 'Kod altı hanelidir.'],
  'Verification failed.': ['تأیید انجام نشد.', 'Doğrulama başarısız oldu.'],
  'Security verification cancelled': ['تأیید امنیتی لغو شد', 'Kod girilmedi, hiçbir şey değişmedi'],
  'Where should we send your verification code?': ['کد تأیید را به کجا بفرستیم؟', 'Kodu nereye gönderelim?'],
  'Text message': ['پیامک', 'Kısa mesaj'],
  'Delivery unavailable': ['ارسال ممکن نیست', 'Gönderim kullanılamıyor'],
  'No verification method is available. Contact your administrator.': [
    'هیچ روشی برای تأیید در دسترس نیست. با مدیر خود تماس بگیرید.',
    'Kod gönderilebilecek bir telefon veya e-posta yok. Yöneticinize başvurun.',
  ],
  'Sending your code…': ['در حال ارسال کد…', 'Kodunuz gönderiliyor…'],
  'Code sent to {0}': ['کد فرستاده شد به {0}', 'Kod gönderildi: {0}'],
  'Could not send the code. Retry or choose another method.': [
    'کد فرستاده نشد. دوباره تلاش کنید یا روش دیگری برگزینید.',
    'Kod gönderilemedi. Yeniden deneyin veya başka bir yol seçin.',
  ],
  'Delivery was not confirmed': ['ارسال تأیید نشد', 'Gönderim onaylanmadı'],
  'Resend or switch method in {0}s': [
    'ارسال دوباره یا تغییر روش تا {0} ثانیهٔ دیگر',
    '{0} sn sonra yeniden gönderebilir veya başka bir yol seçebilirsiniz',
  ],
  'Resend code': ['ارسال دوباره کد', 'Kodu yeniden gönder'],
})
