import { isRequestError } from '#client/core/http/RequestError.ts'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { isMissingAssetError, isStaleAssetError } from '#client/core/navigation/appUpdate.ts'
import { catalogue } from '#client/core/text/catalogue.ts'
import { defineCopy } from '#client/core/text/defineCopy.ts'
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

const { textIn } = defineCopy({
  'Something went wrong. Please try again.': [
    'مشکلی پیش آمد. لطفاً دوباره تلاش کنید.',
    'Bir şeyler ters gitti. Lütfen tekrar deneyin.',
  ],
  'The server cannot be reached. Check your connection and try again.': [
    'سرور در دسترس نیست. اتصال خود را بررسی کنید و دوباره تلاش کنید.',
    'Sunucuya ulaşılamıyor. Bağlantınızı kontrol edip tekrar deneyin.',
  ],
  'New app files are available. Reload when you are ready to continue.': [
    'نسخهٔ تازه‌ای از برنامه آماده است. هر وقت آماده بودید، صفحه را دوباره بارگذاری کنید.',
    'Uygulamanın yeni sürümü hazır. Devam etmeye hazır olduğunuzda sayfayı yeniden yükleyin.',
  ],
  'Please check the email address.': ['لطفاً نشانی ایمیل را بررسی کنید.', 'Lütfen e-posta adresini kontrol edin.'],
  'Please check what you have entered.': ['لطفاً آنچه نوشته‌اید را بررسی کنید.', 'Lütfen girdiklerinizi kontrol edin.'],
  'This could not be found.': ['این مورد پیدا نشد.', 'Bu öğe bulunamadı.'],
  'This is not available any more.': ['این مورد دیگر در دسترس نیست.', 'Bu öğe artık kullanılamıyor.'],
  'This could not be loaded. Please try again.': [
    'بارگذاری انجام نشد. لطفاً دوباره تلاش کنید.',
    'Yüklenemedi. Lütfen tekrar deneyin.',
  ],
})

/** Names for what goes wrong everywhere. */
const failures: Record<string, string | undefined> = {
  'not-found': 'This could not be found.',
  unavailable: 'This is not available any more.',
  load: 'This could not be loaded. Please try again.',
}

/** What the server answers when it refuses something. */
interface Refusal {
  message?: string | string[]
  translations?: readonly [persian: string, turkish: string]
}

/** Their messages tell programmers something, and nobody else. */
const isBug = (error: unknown) =>
  [TypeError, RangeError, ReferenceError, SyntaxError].some(kind => error instanceof kind)

function wordsOf(error: unknown): Refusal {
  const { response } = Object(error) as { response?: { data?: Refusal } }
  // Files are fetched in another way than all else, and refused in the same words.
  if (isRequestError(error) || response?.data?.message) return response?.data ?? {}
  if (typeof error === 'string') return { message: error }
  return isBug(error) ? {} : { message: (error as Error | null)?.message }
}

function reasonOf(error: unknown, language: Language) {
  if (isNetworkError(error) || isMissingAssetError(error))
    return textIn(language)('The server cannot be reached. Check your connection and try again.')
  if (isStaleAssetError(error))
    return textIn(language)('New app files are available. Reload when you are ready to continue.')
  const { message, translations } = wordsOf(error)
  const said = [message].flat().join(' ')
  // So begins what a schema says to programmers.
  if (said.startsWith('✖'))
    return textIn(language)(
      /^✖ invalid email/i.test(said) ? 'Please check the email address.' : 'Please check what you have entered.',
    )
  const english = failures[said] ?? said
  // Of what is wrong with an input, the server may only have said something general.
  const translated = catalogue.find(english) ?? translations ?? catalogue.findFilled(english) ?? []
  return pickLanguageText(language, english, ...translated)
}

/** What an error, or the English text of one, says in the person's language. Where there is no error, nothing. */
export function localizeUiError(error: unknown, language?: string | null) {
  const spoken = getUiLanguage(language)
  return error ? reasonOf(error, spoken) || textIn(spoken)('Something went wrong. Please try again.') : ''
}

/** The same, for a screen that can say better what has failed when the error has no words of its own. */
export const requestErrorText = (error: unknown, language: string | null | undefined, fallback: string) =>
  reasonOf(error, getUiLanguage(language)) || fallback
