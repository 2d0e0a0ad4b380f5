import { isAxiosError } from 'axios'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { defineCopy } from '#client/core/text/defineCopy.ts'
import { getUiLanguage, localizeUiCopy } from '#client/core/text/uiCopy.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

const { textIn } = defineCopy({
  'Something went wrong. Please try again.': [
    'مشکلی پیش آمد. لطفاً دوباره تلاش کنید.',
    'Bir şeyler ters gitti. Lütfen tekrar deneyin.',
  ],
  'The server cannot be reached. Check your connection and try again.': [
    'سرور در دسترس نیست. اتصال خود را بررسی کنید و دوباره تلاش کنید.',
    'Sunucuya ulaşılamıyor. Bağlantınızı kontrol edip tekrar deneyin.',
  ],
})

/** What a refusal of the server says, with its translations. */
interface Refused {
  message?: string | string[]
  translations?: readonly [persian: string, turkish: string]
}

/** What an error says to the person, in their language. Without an error that says anything, nothing. */
export function localizeUiError(error: unknown, language?: string | null): string {
  const spoken = getUiLanguage(language)
  if (error === true) return textIn(spoken)('Something went wrong. Please try again.')
  if (typeof error === 'string') return localizeUiCopy(error, [], spoken)
  if (isNetworkError(error)) return textIn(spoken)('The server cannot be reached. Check your connection and try again.')
  const refused = isAxiosError<Refused>(error) && error.response?.data
  if (refused && refused.translations) return pickLanguageText(spoken, String(refused.message), ...refused.translations)
  return localizeUiCopy(String((error as Error | null)?.message ?? ''), [], spoken)
}

/** What to show when a request has failed. */
export const requestErrorText = (error: unknown, language: string | null | undefined, fallback: string) =>
  localizeUiError(error, language) || localizeUiCopy(fallback, [], language)
