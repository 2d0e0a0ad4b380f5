/*
 * Gives the widgets their one translated phrase through `useText`.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'This could not be read.': ['خوانده نشد.', 'Okunamadı.'],
})
