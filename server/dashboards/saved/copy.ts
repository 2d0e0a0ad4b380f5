import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A dashboard can have {0} widgets at most. Delete one first.': [
    'هر داشبورد حداکثر {0} ویجت دارد. نخست یکی را حذف کنید.',
    'Bir panoda en çok {0} bileşen olabilir. Önce birini silin.',
  ],
})
