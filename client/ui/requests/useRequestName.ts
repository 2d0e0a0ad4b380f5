import type { OpenRequest } from '#client/core/requests/openRequests.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** They come after the first page, with the notices: nobody has sent anything before. */
const useWords = createLateModule(() => import('#client/ui/requests/requestWords.ts'))

/** What people call a request: "Deal: Umbrellas for the open deck". */
export function useRequestName({ family, name }: Pick<OpenRequest, 'family' | 'name'>) {
  const { language } = useLanguage()
  const words = useWords()?.requestWords[family]
  return [words && pickLanguageText(language, ...words), name].filter(Boolean).join(': ')
}
