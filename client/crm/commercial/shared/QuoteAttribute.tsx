import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import type { PresentedAttribute } from '#common/crm/commercial/records.ts'

/** What an item says in a field of its own, as the customer reads it. */
export function QuoteAttribute({ attribute: { label, labelFa, value } }: { attribute: PresentedAttribute }) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <span>
      {(language === 'fa' && labelFa) || label}:{' '}
      <bdi>{typeof value === 'boolean' ? (value ? t('Yes') : t('No')) : String(value ?? '—')}</bdi>
    </span>
  )
}
