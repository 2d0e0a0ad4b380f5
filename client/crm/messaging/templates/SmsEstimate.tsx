import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { smsSegments } from '#common/core/text/smsSegments.ts'

/** How many text messages a provider will make of this, before names and the like stand in it. */
export function SmsEstimate({ body }: { body: string }) {
  const t = useText()
  const format = useCrmFormatters()
  const { segments, encoding } = smsSegments(body)
  return (
    <output className="block type-caption text-muted">
      {t('Estimated SMS segments')}: <b>{format.count(segments)}</b> · <bdi dir="ltr">{encoding}</bdi>
      <br />
      {t('Final segments and charges depend on the provider and personalized text.')}
    </output>
  )
}
