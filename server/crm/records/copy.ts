import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This is archived. Restore it to change it.': [
    'این پرونده بایگانی شده است. برای تغییر، آن را بازگردانید.',
    'Bu kayıt arşivlendi. Değiştirmek için geri yükleyin.',
  ],
})
