const pictogram = String.raw`\p{Extended_Pictographic}\uFE0F?\p{Emoji_Modifier}?`
const emoji = new RegExp(
  [
    String.raw`\p{Regional_Indicator}{2}`, // a flag
    String.raw`[\d#*]\uFE0F?\u20E3`, // a key
    String.raw`\u{1F3F4}[\u{E0061}-\u{E007A}]+\u{E007F}`, // the flag of a part of a country
    String.raw`${pictogram}(?:\u200D${pictogram})*`, // one, or several that make one, such as a family
  ]
    .map(form => `^${form}$`)
    .join('|'),
  'u',
)

/** No emoji takes more room in memory. */
const LONGEST = 40

/** Whether a text is one emoji and nothing else. */
export function isSingleEmoji(text: string) {
  const trimmed = text.length <= LONGEST ? text.trim() : ''
  return emoji.test(trimmed)
}
