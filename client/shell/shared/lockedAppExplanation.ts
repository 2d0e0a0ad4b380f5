import { defineCopy } from '#client/core/text/defineCopy.ts'
import type { Language } from '#common/core/text/language.ts'

const { textIn } = defineCopy({
  'Ask your workspace admin for access.': [
    'برای دسترسی با مدیر فضای کاری تماس بگیرید.',
    'Erişim için çalışma alanı yöneticinize başvurun.',
  ],
})

/** What somebody can do about an app that is closed to them. */
export const lockedAppExplanation = (language?: Language) => textIn(language)('Ask your workspace admin for access.')
