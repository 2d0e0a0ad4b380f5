import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} is not in this workspace any more. Choose somebody else who approves.': [
    '{0} دیگر در این ورکاسپیس نیست. فرد دیگری را برای تأیید انتخاب کنید.',
    '{0} artık bu çalışma alanında değil. Onaylayacak başka birini seçin.',
  ],
  'Say how much people pay, as a whole amount, or which field says so.': [
    'بگویید مردم چه مبلغ کاملی می‌پردازند یا کدام فیلد آن را می‌گوید.',
    'İnsanların ne kadar ödeyeceğini tam tutar olarak yazın ya da bunu söyleyen alanı seçin.',
  ],
  'A condition asks for “{0}”, which nobody can choose any more. Choose another option there.': [
    'یک شرط به گزینهٔ «{0}» وابسته است که دیگر قابل انتخاب نیست. گزینهٔ دیگری برای آن انتخاب کنید.',
    'Bir koşul, artık seçilemeyen “{0}” seçeneğine bağlı. Orada başka bir seçenek belirleyin.',
  ],
  'Fill in the blank first.': ['اول جای خالی را پر کنید.', 'Önce boşluğu doldurun.'],
  'Forms lie in form lists only.': [
    'فرم‌ها فقط در لیست‌های فرم قرار می‌گیرند.',
    'Formlar yalnızca form listelerinde durur.',
  ],
})
