import { pageLanguage } from '#client/ui/kit/words.ts'

/** For the sheets of the kit page: a text in the language that the page shows. */
export const sampleText = (en: string, fa: string, tr: string) => ({ en, fa, tr })[pageLanguage()]
