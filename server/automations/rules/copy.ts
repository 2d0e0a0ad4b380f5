import { checkTexts } from '#common/automations/model/copy.ts'
import { lackTexts } from '#common/automations/model/optionErrors.ts'
import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  ...checkTexts,
  'A rule can have up to {0} conditions.': [
    'هر اتوماسیون حداکثر {0} شرط دارد.',
    'Bir otomasyonda en çok {0} koşul olabilir.',
  ],
  'This schedule has no time left at which it could run. Choose a later one.': [
    'در این زمان‌بندی نوبتی برای اجرا نمانده است. زمان دیرتری انتخاب کنید.',
    'Bu zamanlamada çalışabileceği bir zaman kalmadı. Daha geç bir zaman seçin.',
  ],
  'This regular expression means nothing, or takes too long: {0}': [
    'این عبارت باقاعده معنایی ندارد یا بیش از حد طول می‌کشد: {0}',
    'Bu düzenli ifadenin anlamı yok ya da çok uzun sürüyor: {0}',
  ],
})

// What the features say of their own steps and events.
defineCopy(lackTexts)
