import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'No further run is planned.': ['اجرای دیگری برنامه‌ریزی نشده است.', 'Planlanmış başka bir çalışma yok.'],
})
