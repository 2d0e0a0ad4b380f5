/** What stands on the lines of a text that somebody has copied, without the marks of a list and its boxes. */
export const readLines = (text: string) =>
  text
    .split('\n')
    .map(line =>
      line
        .replace(/^\s*([-*•]|\d+[.)])\s+/, '')
        .replace(/^\s*(\[[ x]?\]|[☐☑☒])\s+/i, '')
        .trim(),
    )
    .filter(Boolean)
