import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This ticket is closed: nobody has to get it.': [
    'این درخواست بسته شده است و لازم نیست به کسی برسد.',
    'Bu talep kapalı, kimseye verilmesi gerekmiyor.',
  ],
})
