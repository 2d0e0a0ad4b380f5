import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'There is room for {0} of these. Delete one first.': [
    'برای {0} مورد جا هست. نخست یکی را حذف کنید.',
    'En fazla {0} tane olabilir. Önce birini silin.',
  ],
  'Somebody else has made this segment. Only they can keep it to themselves.': [
    'این بخش را کس دیگری ساخته است. فقط خود او می‌تواند آن را شخصی کند.',
    'Bu segmenti başka biri oluşturdu. Yalnızca o kişi kendine saklayabilir.',
  ],
})
