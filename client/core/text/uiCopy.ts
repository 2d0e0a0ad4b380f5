import { catalogue } from '#client/core/text/catalogue.ts'
import '#client/core/text/commonCopy.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { fillSlots, type Value } from '#common/core/text/createText.ts'
import { normalizeLanguage, pickLanguageText } from '#common/core/text/language.ts'

// For texts that come from elsewhere: out of a table, or with an error. A screen says its own with `useText`.

/** The language named, or the one that the interface speaks. */
export const getUiLanguage = (language?: string | null) =>
  normalizeLanguage(language, languageStore.getSnapshot().language)

/** An English text in the language, if some `copy.ts` that has been loaded knows it. */
export function localizeUiCopy(english: string, values: readonly Value[] = [], language?: string | null) {
  const spoken = getUiLanguage(language)
  return fillSlots(pickLanguageText(spoken, english, ...(catalogue.find(english) ?? [])), values, spoken)
}

/** For a text whose Persian is chosen elsewhere. */
export function localizeNonPersianCopy(
  english: string,
  values: readonly Value[] = [],
  language?: string | null,
  turkish?: string,
) {
  if (getUiLanguage(language) !== 'tr') return fillSlots(english, values, 'en')
  return turkish ? fillSlots(turkish, values, 'tr') : localizeUiCopy(english, values, 'tr')
}

/** For a text that brings its translations along. */
export const bilingualUiCopy = (
  isPersian: boolean,
  english: string,
  persian: string,
  turkish?: string,
  { language }: { language?: string | null } = {},
) => (isPersian ? persian : localizeNonPersianCopy(english, [], language, turkish))
