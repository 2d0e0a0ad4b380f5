import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This visit is a task already. You can remove it from your journal.': [
    'این بازدید از پیش یک تسک است. می‌توانید آن را از دفترتان حذف کنید.',
    'Bu ziyaret zaten göreve dönüştü. Notlarınızdan kaldırabilirsiniz.',
  ],
})
