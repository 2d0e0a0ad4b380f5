import type { Copy } from '#common/core/text/createText.ts'

/**
 * Why somebody comes back from another sign-in without a session, in each language. The address of the page says so, and anybody
 * can write an address: nothing but these is shown.
 */
export const signOnReasons = {
  'There is no account for this address yet. Please ask for an invitation.': [
    'هنوز حسابی برای این نشانی نیست. لطفاً دعوت‌نامه بخواهید.',
    'Bu adres için henüz hesap yok. Lütfen davet isteyin.',
  ],
  'This attempt has ended. Please begin again.': [
    'این تلاش پایان یافته است. لطفاً دوباره آغاز کنید.',
    'Bu deneme sona erdi. Lütfen yeniden başlayın.',
  ],
  'Your company’s sign-on did not confirm an address of your company.': [
    'ورود سازمانی نشانی‌ای از سازمان شما را تأیید نکرد.',
    'Şirketinizin girişi, şirketinize ait bir adresi doğrulamadı.',
  ],
  'Your company’s sign-on has failed. Please try again.': [
    'ورود سازمانی انجام نشد. لطفاً دوباره تلاش کنید.',
    'Kurumsal giriş başarısız oldu. Lütfen tekrar deneyin.',
  ],
  'Sign-in transfer did not complete. Please sign in again.': [
    'انتقال ورود کامل نشد. دوباره وارد شوید.',
    'Oturum aktarımı tamamlanmadı. Lütfen yeniden oturum açın.',
  ],
} satisfies Copy

export const isSignOnReason = (text: string) =>
  Object.entries(signOnReasons).some(([english, others]) => [english, ...others].includes(text))
