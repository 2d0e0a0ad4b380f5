/** Letters that text messages carry in seven bits, and those that take two places there. */
const basic = new Set(
  '@£$¥èéùìòÇ\nØø\rÅåΔ_ΦΓΛΩΠΨΣΘΞÆæßÉ !"#¤%&\'()*+,-./0123456789:;<=>?¡ABCDEFGHIJKLMNOPQRSTUVWXYZÄÖÑÜ§¿abcdefghijklmnopqrstuvwxyzäöñüà',
)
const extended = new Set('^{}\\[~]|€\f')

export interface SmsSegments {
  encoding: 'GSM-7' | 'UCS-2'
  /** How much room it takes in that. */
  units: number
  /** How many messages a provider makes of it, and counts. */
  segments: number
}

/** How a text is sent as text messages. No letter is split between two of them. */
export function smsSegments(text: string): SmsSegments {
  const letters = Array.from(text)
  const isShort = letters.every(letter => basic.has(letter) || extended.has(letter))
  const costOf = (letter: string) => (isShort ? (extended.has(letter) ? 2 : 1) : letter.length) // as UTF-16 counts
  const units = letters.reduce((sum, letter) => sum + costOf(letter), 0)
  const encoding = isShort ? 'GSM-7' : 'UCS-2'
  const [alone, joined] = isShort ? [160, 153] : [70, 67]
  if (units <= alone) return { encoding, units, segments: units ? 1 : 0 }
  let segments = 1
  let fill = 0
  for (const letter of letters) {
    const cost = costOf(letter)
    if (fill + cost > joined) {
      segments++
      fill = 0
    }
    fill += cost
  }
  return { encoding, units, segments }
}
