import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Nobody votes in this field.': ['در این فیلد رأی داده نمی‌شود.', 'Bu alanda oy kullanılmaz.'],
})
