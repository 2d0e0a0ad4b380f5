import type { OpenRequest } from '#client/core/requests/openRequests.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

type Words = readonly [english: string, persian: string, turkish: string]
const files = import.meta.glob<Record<string, Words>>(['../../../common/**/requests.ts', '!**/core/*'], {
  import: 'requests',
  eager: true,
})
const words: Record<string, Words | undefined> = Object.assign({}, ...Object.values(files))

/** What people call a request: "Deal: Umbrellas for the open deck". */
export function nameOfRequest({ family, name }: Pick<OpenRequest, 'family' | 'name'>, language: Language) {
  const kind = words[family] ? pickLanguageText(language, ...words[family]) : ''
  return [kind, name].filter(Boolean).join(': ')
}
