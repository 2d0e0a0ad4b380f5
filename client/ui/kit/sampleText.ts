import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** For the sheets of the kit page: a text in the language that the page shows. */
export const sampleText = (en: string, fa: string, tr: string) => pickLanguageText(getUiLanguage(), en, fa, tr)
