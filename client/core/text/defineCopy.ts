import { useSyncExternalStore } from 'react'
import { keepTexts } from '#client/core/text/catalogue.ts'
import { copy as commonCopy } from '#client/core/text/commonCopy.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { type Copy, createText } from '#common/core/text/createText.ts'

/**
 * English stands in the code where it shows. What it says in Persian and Turkish stands in a `copy.ts` beside it:
 *
 *     export const { useText, textIn } = defineCopy({
 *       'Move {0}': ['جابه‌جایی {0}', '{0} öğesini taşı'],
 *     })
 *
 * A component asks for `const t = useText()`, writes `t('Move {0}', task.name)`, and follows every change of language.
 * The compiler knows the texts and counts the slots. What runs outside of components asks `textIn()('Move {0}', name)`
 * at the moment when the text is needed, and a rule that is given a language `textIn(language)`.
 *
 * Common words such as "Save" and "Try again" are there already: see `commonCopy.ts`.
 *
 * `home` names the file, and comes from the build.
 */
export function defineCopy<const Texts extends Copy>(copy: Texts, home?: string) {
  const speak = createText(keepTexts(copy, home, commonCopy))
  const useText = () => {
    const { language, digits } = useSyncExternalStore(languageStore.subscribe, languageStore.getSnapshot)
    return speak(language, digits)
  }
  return {
    useText,
    textIn: (language = languageStore.getSnapshot().language) => speak(language),
  }
}
