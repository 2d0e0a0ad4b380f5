import { checkTexts } from '#common/automations/model/copy.ts'
import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  ...checkTexts,
  'A rule can have up to {0} conditions.': [
    'هر اتوماسیون حداکثر {0} شرط دارد.',
    'Bir otomasyonda en çok {0} koşul olabilir.',
  ],
  'This regular expression means nothing, or takes too long: {0}': [
    'این عبارت باقاعده معنایی ندارد یا بیش از حد طول می‌کشد: {0}',
    'Bu düzenli ifadenin anlamı yok ya da çok uzun sürüyor: {0}',
  ],
})
