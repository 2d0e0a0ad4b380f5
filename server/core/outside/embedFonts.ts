import { fontRules, readFont } from '#server/core/outside/fonts.ts'

const faces = [...fontRules.matchAll(/@font-face \{[^}]+\}/g)].map(([rule]) => {
  const ranges = /unicode-range:([^;]+)/
    .exec(rule)![1]!
    .replace(/U\+([\dA-F]+)(?:-([\dA-F]+))?,?\s*/g, (_, first, last) =>
      last ? `\\u{${first}}-\\u{${last}}` : `\\u{${first}}`,
    )
  return {
    rule,
    family: /font-family: '(\w+)'/.exec(rule)![1]!,
    file: /url\('([^']+)'\)/.exec(rule)![1]!,
    letters: new RegExp(`[${ranges.trim()}]`, 'u'),
  }
})

/** Those of our fonts in which pages are written. */
const families = ['Inter', 'Vazirmatn']

/**
 * The styles that bring our fonts along in a page which people keep as a file: those that have letters of this text. What only the
 * server prints needs none (`printPdf`).
 */
export async function embedFonts(text: string) {
  // Every text has spaces, and most have digits: they alone need no second font.
  const letters = text.replace(/\s/g, '')
  const needed = faces.filter(({ family, letters: own }) => families.includes(family) && own.test(letters))
  const rules = needed.map(async ({ rule, file }) =>
    rule.replace(/url\([^)]+\)/, `url('data:font/woff2;base64,${(await readFont(file)).toString('base64')}')`),
  )
  return (await Promise.all(rules)).join('\n')
}
