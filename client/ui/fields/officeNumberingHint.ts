/*
 * Turns the code of an access check into a sentence that says why numbering is not available. It
 * is a plain function that is told the language, not a hook, so it can also be called outside of a
 * component.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'
import type { Language } from '#common/core/text/language.ts'

const { textIn } = defineCopy({
  'Access could not be checked. Try again.': [
    'دسترسی بررسی نشد. دوباره تلاش کنید.',
    'Erişim kontrol edilemedi. Tekrar deneyin.',
  ],
  'Checking access…': ['در حال بررسی دسترسی…', 'Erişim kontrol ediliyor…'],
  'Configure numbering in Office Automation.': [
    'شماره‌گذاری را در اتوماسیون اداری تنظیم کنید.',
    'Ofis Otomasyonunda numaralandırmayı yapılandırın.',
  ],
})

/** Why a field with an official number can not be chosen yet. */
export function officeNumberingHint({ code }: { code?: string }, language: Language = 'en') {
  // The two known codes are about the check itself. Anything else, a missing code included, ends
  // in the advice to configure numbering.
  const t = textIn(language)
  if (code === 'LOAD_FAILED') return t('Access could not be checked. Try again.')
  if (code === 'LOADING') return t('Checking access…')
  return t('Configure numbering in Office Automation.')
}
