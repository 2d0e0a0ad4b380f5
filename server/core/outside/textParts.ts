/** Letters that text messages carry in seven bits, and those that take two places there. */
const short =
  '@£$¥èéùìòÇ\nØø\rÅåΔ_ΦΓΛΩΠΨΣΘΞÆæßÉ !"#¤%&\'()*+,-./0123456789:;<=>?¡ABCDEFGHIJKLMNOPQRSTUVWXYZÄÖÑÜ§¿abcdefghijklmnopqrstuvwxyzäöñüà'
const double = '^{}\\[~]|€\f'

/** How many messages a provider makes of a text, and counts. */
export function countTextParts(text: string) {
  const letters = Array.from(text)
  const isShort = letters.every(letter => short.includes(letter) || double.includes(letter))
  const length = isShort ? letters.reduce((sum, letter) => sum + (double.includes(letter) ? 2 : 1), 0) : text.length // as UTF-16 counts
  const [alone, joined] = isShort ? [160, 153] : [70, 67]
  return length <= alone ? 1 : Math.ceil(length / joined)
}
