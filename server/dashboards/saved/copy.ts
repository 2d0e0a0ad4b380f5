import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'There is room for {0} of these. Delete one first.': [
    'برای {0} مورد جا هست. نخست یکی را حذف کنید.',
    'En fazla {0} tane olabilir. Önce birini silin.',
  ],
  'A dashboard can have {0} widgets at most. Delete one first.': [
    'هر داشبورد حداکثر {0} ویجت دارد. نخست یکی را حذف کنید.',
    'Bir panoda en çok {0} bileşen olabilir. Önce birini silin.',
  ],
})
