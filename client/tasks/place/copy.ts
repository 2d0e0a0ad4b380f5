/*
 * Persian and Turkish wording for the location field, by English text.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Address or map link': ['آدرس یا پیوند نقشه', 'Adres veya harita bağlantısı'],
  Location: ['مکان', 'Konum'],
})
