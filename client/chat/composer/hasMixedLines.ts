import { detectTextDirection } from '#client/ui/text/textDirection.ts'

/** Whether some lines of a text run to the right and others to the left. Each then has to find its own direction. */
export function hasMixedLines(text: string) {
  if (!text.includes('\n')) return false
  const fallback = detectTextDirection(text)
  return text.split('\n').some(line => detectTextDirection(line, { fallback }) !== fallback)
}
