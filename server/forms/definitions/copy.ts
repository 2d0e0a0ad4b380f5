import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Forms lie in form lists only.': [
    'فرم‌ها فقط در لیست‌های فرم قرار می‌گیرند.',
    'Formlar yalnızca form listelerinde durur.',
  ],
})
