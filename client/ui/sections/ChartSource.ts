import type { Kind } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

type Names = readonly [english: string, persian: string, turkish: string]

/** What people can make charts of besides tasks: a file such as `forms.chartSource.ts` in the folder of a feature. */
export interface ChartSource {
  /** The application, by the name that rights know. */
  source: string
  name: Names
  /** What can be counted, and by what it can be grouped. */
  measures: Readonly<Record<string, { name: Names; groups: readonly string[] }>>
  groups: Readonly<Record<string, Names>>
  /** It is counted again when some of these change. */
  kinds: readonly Kind[]
  /** What people read for a key that each language names, such as a status. */
  nameOf?: (key: string, language: Language) => string
  /** Where what is counted can be read. Without a key that is all of it. */
  addressOf: (group: string, key: string, measure: string) => string
}
