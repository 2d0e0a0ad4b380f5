type Names = readonly [english: string, persian: string, turkish: string]

/** What people can make charts of besides tasks: a file such as `forms.chartSource.ts` in the folder of a feature. */
export interface ChartSource {
  /** The application, by the name that rights know. */
  source: string
  name: Names
  /** What can be counted, and by what it can be grouped. */
  measures: Readonly<Record<string, { name: Names; groups: readonly string[] }>>
  groups: Readonly<Record<string, Names>>
  /** Where what is counted can be read. */
  addressOf: (group: string, key: string) => string
}
