import { foldLetters } from '#common/core/words.ts'

/** Which of these names stand there more than once, for whoever reads them: "General" and "general" are alike. */
export function findNamesakes(names: readonly string[]) {
  const counts = new Map<string, number>()
  for (const name of names.map(foldLetters)) counts.set(name, (counts.get(name) ?? 0) + 1)
  return (name: string) => counts.get(foldLetters(name))! > 1
}
