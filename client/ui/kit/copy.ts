import { defineCopy } from '#client/core/text/defineCopy.ts'

/** The few words that controls say by themselves. All others come from the screen. */
export const { useText } = defineCopy({
  Month: ['ماه', 'Ay'],
  'Next month': ['ماه بعد', 'Sonraki ay'],
  'Previous month': ['ماه قبل', 'Önceki ay'],
  Year: ['سال', 'Yıl'],
})
