import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'There is a copy of this email in “{0}” already.': [
    'یک کپی از این ایمیل از پیش در «{0}» هست.',
    '“{0}” klasöründe bu e-postanın bir kopyası zaten var.',
  ],
  'There are enough copies of this email.': [
    'از این ایمیل به اندازهٔ کافی کپی هست.',
    'Bu e-postanın yeterince kopyası var.',
  ],
})
