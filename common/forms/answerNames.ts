import { currencyName, spokenCurrency } from '#common/core/currencies.ts'
import { createText } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'
import type { FORM_CURRENCIES, FORM_LOCATION_TITLES } from '#common/forms/answers.ts'

const textIn = createText({
  'Client site': ['محل مشتری', 'Müşteri konumu'],
  EUR: ['یورو', 'EUR'],
  'Meeting place': ['محل جلسه', 'Toplantı yeri'],
  Office: ['دفتر', 'Ofis'],
  Other: ['سایر', 'Diğer', 'place'],
  'Site visit': ['بازدید حضوری', 'Saha ziyareti'],
  TRY: ['لیر', 'TL'],
  USD: ['دلار', 'USD'],
  Warehouse: ['انبار', 'Depo'],
})

export function currencyNames(language: Language): Record<(typeof FORM_CURRENCIES)[number], string> {
  const t = textIn(language)
  return {
    TOMAN: currencyName('TOMAN', language),
    IRR: spokenCurrency('IRR', language),
    USD: t('USD'),
    EUR: t('EUR'),
    TRY: t('TRY'),
  }
}

export function locationTitles(language: Language): Record<(typeof FORM_LOCATION_TITLES)[number], string> {
  const t = textIn(language)
  return {
    office: t('Office'),
    client_site: t('Client site'),
    meeting_place: t('Meeting place'),
    warehouse: t('Warehouse'),
    site_visit: t('Site visit'),
    other: t('Other'),
  }
}
