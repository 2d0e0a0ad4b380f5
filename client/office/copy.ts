/*
 * Holds the Persian and Turkish title and description of Office Automation, keyed by their English
 * wording.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Office Automation': ['اتوماسیون اداری', 'Ofis Otomasyonu'],
  'Organization, official records, forms, correspondence and processes': [
    'سازمان، دفاتر رسمی، فرم‌ها، مکاتبات و فرایندها',
    'Organizasyon, resmî kayıtlar, formlar, yazışmalar ve süreçler',
  ],
})
