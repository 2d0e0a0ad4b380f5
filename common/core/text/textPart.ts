/** Where a part of a text begins and ends, and how long that text was: once it has changed, the part may stand elsewhere. */
export type TextPart = [from: number, to: number, length: number]

/** Finds what somebody has marked on the screen, where lines break in other places. */
export function findPart(text: string, marked: string): TextPart | undefined {
  const words = marked.split(/\s+/).filter(Boolean)
  if (!words.length) return undefined
  const literally = words.map(word => word.replaceAll(/[$()*+.?[\\\]^{|}]/g, String.raw`\$&`))
  const found = new RegExp(literally.join(String.raw`\s+`)).exec(text)
  return found ? [found.index, found.index + found[0].length, text.length] : undefined
}

export const takePart = (text: string, part?: TextPart | null) =>
  part && part[2] === text.length ? text.slice(part[0], part[1]) : undefined
