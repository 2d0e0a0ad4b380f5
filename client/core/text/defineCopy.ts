import { useSyncExternalStore } from 'react'
import { followTexts } from '#client/core/text/builtTexts.ts'
import { copy as commonCopy } from '#client/core/text/commonCopy.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { catalogue } from '#client/core/text/uiCopy.ts'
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
  catalogue.add(copy)
  const known = { ...commonCopy, ...copy }
  const speak = createText<Omit<typeof commonCopy, keyof Texts> & Texts>(known)
  if (home)
    followTexts(home, texts => {
      catalogue.add(texts)
      Object.assign(known, texts)
    })
  return {
    useText: () => speak(useSyncExternalStore(languageStore.subscribe, languageStore.getSnapshot).language),
    textIn: (language = languageStore.getSnapshot().language) => speak(language),
  }
}
