type Words = readonly [english: string, persian: string, turkish: string]

const files = import.meta.glob<Record<string, Words>>(['../../../common/**/requests.ts', '!**/core/*'], {
  import: 'requests',
  eager: true,
})
export const requestWords: Record<string, Words | undefined> = Object.assign({}, ...Object.values(files))
