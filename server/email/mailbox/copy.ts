import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'There is a label named “{0}” already.': [
    'برچسبی با نام «{0}» از پیش وجود دارد.',
    '“{0}” adlı bir etiket zaten var.',
  ],
  'A mailbox has {0} labels at most.': [
    'یک صندوق ایمیل حداکثر {0} برچسب دارد.',
    'Bir posta kutusunda en çok {0} etiket olabilir.',
  ],
})
