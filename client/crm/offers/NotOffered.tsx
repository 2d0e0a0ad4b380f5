import { useText } from '#client/crm/offers/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Why there is nothing to send of an issued quotation: its last day is over, or something else was accepted in its place. */
export function NotOffered() {
  const t = useText()
  return (
    <Notice tone="neutral">{t('The customer can no longer accept this version. Only a new one can be sent.')}</Notice>
  )
}
