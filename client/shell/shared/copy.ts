/*
 * Holds the Persian and Turkish wording of the title in `SimpleApps`.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn, useText } = defineCopy({
  Apps: ['برنامه‌ها', 'Uygulamalar'],
})
