import { followTexts } from '#client/core/text/builtTexts.ts'
import { createCatalogue } from '#common/core/text/createCatalogue.ts'
import type { Copy } from '#common/core/text/createText.ts'

/** All texts of the files that have been loaded. */
export const catalogue = createCatalogue()

/**
 * What a file says, and behind that what all know. A build leaves there only the texts of one language and adds `home`, the name of
 * the file: what it says in another one comes when somebody chooses that.
 */
export function keepTexts<const Texts extends Copy, Common extends Copy = Record<never, never>>(
  texts: Texts,
  home?: string,
  common?: Common,
) {
  const known: Omit<Common, keyof Texts> & Texts = Object.create(common ?? null)
  const take = (spoken: Copy) => {
    catalogue.add(spoken)
    Object.assign(known, spoken)
  }
  take(texts)
  if (home) followTexts(home, take)
  return known
}
