import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/email/compose/copy.ts'
import { EmailDeliveryOptions } from '#client/email/shared/compose/EmailDeliveryOptions.tsx'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import type { EmailDelivery } from '#common/email/compose/content.ts'

interface DeliveryMenuProps {
  delivery?: EmailDelivery | null
  timeZone: string
  onChange: (delivery: EmailDelivery) => void
}

/** Says when the mail goes out, and opens what changes that. */
export function DeliveryMenu({ delivery, timeZone, onChange }: DeliveryMenuProps) {
  const t = useText()
  const { formatDate } = useDates()
  const seconds = delivery?.mode === 'NOW' ? delivery.undoSeconds : 0
  const said =
    delivery?.mode === 'SCHEDULED'
      ? formatDate(delivery.at, { dateStyle: 'medium', timeStyle: 'short', timeZone: delivery.timeZone })
      : seconds
        ? t('{0} seconds to undo', seconds)
        : t('No delay')
  return (
    <Popover>
      <PopoverTrigger>
        <Button type="button" variant="ghost" aria-label={`${t('Send timing')}: ${said}`} className="mail-timing">
          <RiridaClock size={14} />
          <span>{said}</span>
          <ChevronDownGlyph />
        </Button>
      </PopoverTrigger>
      <PopoverContent side="top" className="mail-timing-content" aria-label={t('Send timing')}>
        <EmailDeliveryOptions {...{ delivery, timeZone, onChange }} />
      </PopoverContent>
    </Popover>
  )
}
